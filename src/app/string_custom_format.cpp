#include "app/string_custom_format.h"

#include <charconv>
#include <optional>

#include "app/number_format.h"

namespace game {
namespace {

bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsWordLetter(char c) {
    return IsDigit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_';
}

struct Placeholder {
    size_t index = 0;
    std::string_view format;
};

// "@0:word", with one digit: the word only tells the translator what it is.
std::optional<Placeholder> ReadNamed(std::string_view inside) {
    if (inside.size() < 3 || !IsDigit(inside[1]) || inside[2] != ':') return std::nullopt;
    for (const char c : inside.substr(3)) {
        if (!IsWordLetter(c) && !(c & 0x80)) return std::nullopt;
    }
    return Placeholder{size_t(inside[1] - '0'), {}};
}

std::optional<Placeholder> Read(std::string_view inside) {
    if (inside.starts_with('@')) return ReadNamed(inside);
    Placeholder read;
    const char* end = inside.data() + inside.size();
    const auto [rest, error] = std::from_chars(inside.data(), end, read.index);
    if (error != std::errc()) return std::nullopt;
    if (rest == end) return read;
    if (*rest != ':') return std::nullopt;
    read.format = {rest + 1, size_t(end - rest - 1)};
    return read;
}

// Walks through a text and hands out its plain pieces and its placeholders. False when the text has a fault
// or a placeholder isn't taken.
template <class TakeText, class TakePlaceholder>
bool Walk(std::string_view text, TakeText takeText, TakePlaceholder takePlaceholder) {
    while (!text.empty()) {
        const size_t brace = std::min(text.find_first_of("{}"), text.size());
        takeText(text.substr(0, brace));
        text.remove_prefix(brace);
        if (text.size() > 1 && text[1] == text[0]) {
            takeText(text.substr(0, 1));
            text.remove_prefix(2);
        } else if (!text.empty()) {
            const size_t end = text.find('}');
            if (text[0] == '}' || end == std::string_view::npos) return false;
            const auto placeholder = Read(text.substr(1, end - 1));
            if (!placeholder || !takePlaceholder(*placeholder)) return false;
            text.remove_prefix(end + 1);
        }
    }
    return true;
}

}  // namespace

bool FormatArgument::AppendTo(std::string& text, std::string_view format) const {
    if (m_kind == Kind::Text || m_kind == Kind::OwnText) {
        text += m_kind == Kind::Text ? m_text : m_ownText;
        return true;
    }
    // A float has fewer digits that mean anything.
    const auto number = m_kind == Kind::Whole   ? FormatNumber(m_whole, format)
                        : m_kind == Kind::Float ? FormatNumber(float(m_real), format)
                                                : FormatNumber(m_real, format);
    if (number) text += *number;
    return number.has_value();
}

std::optional<std::vector<size_t>> StringCustomFormat::FindPlaceholders(std::string_view formatValue) {
    std::vector<size_t> found;
    const bool isSound = Walk(
        formatValue, [](std::string_view) {},
        [&found](const Placeholder& placeholder) {
            found.push_back(placeholder.index);
            return FormatNumber(0.0, placeholder.format).has_value();
        });
    return isSound ? std::optional(found) : std::nullopt;
}

std::string StringCustomFormat::CustomFormat(std::string_view formatValue,
                                             std::initializer_list<FormatArgument> args) {
    std::string text;
    text.reserve(formatValue.size() + 16);
    const bool isSound = Walk(
        formatValue, [&text](std::string_view piece) { text += piece; },
        [&](const Placeholder& placeholder) {
            return placeholder.index < args.size() &&
                   args.begin()[placeholder.index].AppendTo(text, placeholder.format);
        });
    return isSound ? text : std::string(formatValue);
}

}  // namespace game
