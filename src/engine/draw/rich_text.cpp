#include "engine/base/hex_color.h"
#include "engine/base/text_values.h"
#include "engine/draw/text_layout.h"

namespace engine {
namespace {

constexpr std::pair<std::string_view, Color> COLOR_NAMES[] = {
    {"black", {0, 0, 0}},      {"white", {255, 255, 255}}, {"red", {255, 0, 0}},
    {"green", {0, 128, 0}},    {"blue", {0, 0, 255}},      {"yellow", {255, 235, 4}},
    {"orange", {255, 165, 0}}, {"purple", {128, 0, 128}},  {"grey", {128, 128, 128}},
    {"cyan", {0, 255, 255}},   {"magenta", {255, 0, 255}}, {"brown", {165, 42, 42}},
    {"lime", {0, 255, 0}},
};

std::optional<Color> ReadColor(std::string_view text) {
    for (const auto& [name, color] : COLOR_NAMES)
        if (name == text) return color;
    return ReadHexColor(text);
}

std::optional<float> ReadSize(std::string_view text) {
    const std::optional<int> size = ReadNumber<int>(text);
    return size && *size > 0 && *size <= 500 ? std::optional(float(*size)) : std::nullopt;
}

class Reader {
  public:
    Reader(std::string_view text, const TextStyle& style) : m_text(text), m_style(style) {
        m_looks.push_back({"", {.size = 0, .color = style.color}});
    }

    std::vector<TextRun> Read() {
        while (m_at < m_text.size()) {
            if (ReadIcon() || (m_style.isRich && m_text[m_at] == '<' && ReadTag())) continue;
            m_plain += m_text[m_at++];
        }
        EndRun();
        return std::move(m_runs);
    }

  private:
    struct Look {
        std::string_view tag;  // what ends it
        TextRun run;
    };

    void EndRun() {
        if (m_plain.empty()) return;
        TextRun run = m_looks.back().run;
        run.text = std::exchange(m_plain, {});
        m_runs.push_back(std::move(run));
    }

    // The longest name that stands here, so that "name1" doesn't hide "name12".
    bool ReadIcon() {
        int found = -1;
        size_t length = 0;
        for (size_t i = 0; i < m_style.icons.names.size(); ++i) {
            const std::string& name = m_style.icons.names[i];
            if (name.size() > length && m_text.substr(m_at).starts_with(name)) {
                found = int(i);
                length = name.size();
            }
        }
        if (found < 0) return false;
        EndRun();
        m_runs.push_back(m_looks.back().run);
        m_runs.back().icon = found;
        m_at += length;
        return true;
    }

    bool ReadTag() {
        const size_t end = m_text.find('>', m_at);
        if (end == std::string_view::npos) return false;
        const std::string_view tag = m_text.substr(m_at + 1, end - m_at - 1);
        if (tag == "<") {
            m_plain += '<';
            m_at = end + 1;
            return true;
        }
        if (!(tag.starts_with('/') ? CloseTag(tag.substr(1)) : OpenTag(tag))) return false;
        m_at = end + 1;
        return true;
    }

    bool OpenTag(std::string_view tag) {
        TextRun run = m_looks.back().run;
        const size_t equals = tag.find('=');
        const std::string_view name = tag.substr(0, equals);
        std::string_view value = equals == std::string_view::npos ? "" : tag.substr(equals + 1);
        if (value.size() > 1 && value.front() == '"' && value.back() == '"')
            value = value.substr(1, value.size() - 2);
        if (name == "color") {
            const auto color = ReadColor(value);
            if (!color) return false;
            run.color = *color;
        } else if (name == "size") {
            const auto size = ReadSize(value);
            if (!size) return false;
            run.size = *size;
        } else if (tag == "b") {
            run.isBold = true;
        } else if (tag == "i") {
            run.isItalic = true;
        } else {
            return false;
        }
        EndRun();
        m_looks.push_back({name, run});
        return true;
    }

    bool CloseTag(std::string_view name) {
        if (m_looks.back().tag != name || m_looks.size() == 1) return false;
        EndRun();
        m_looks.pop_back();
        return true;
    }

    std::string_view m_text;
    const TextStyle& m_style;
    size_t m_at = 0;
    std::string m_plain;
    std::vector<Look> m_looks;
    std::vector<TextRun> m_runs;
};

}  // namespace

std::vector<TextRun> ReadRichText(std::string_view text, const TextStyle& style) {
    return Reader(text, style).Read();
}

std::string EscapeMarkup(std::string_view text) {
    std::string escaped;
    for (const char letter : text) {
        if (letter == '<')
            escaped += "<<>";
        else
            escaped += letter;
    }
    return escaped;
}

}  // namespace engine
