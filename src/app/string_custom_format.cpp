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

}  // namespace

bool FormatArgument::AppendTo(std::string& text, std::string_view format) const {
    return std::visit(
        [&](const auto& value) {
            if constexpr (std::is_arithmetic_v<std::decay_t<decltype(value)>>) {
                const auto number = FormatNumber(value, format);
                if (number) text += *number;
                return number.has_value();
            } else {
                text += value;
                return true;
            }
        },
        m_value);
}

std::string StringCustomFormat::CustomFormat(std::string_view formatValue,
                                             std::initializer_list<FormatArgument> args) {
    std::string text;
    text.reserve(formatValue.size() + 16);
    for (size_t i = 0; i < formatValue.size();) {
        const size_t brace = std::min(formatValue.find_first_of("{}", i), formatValue.size());
        text += formatValue.substr(i, brace - i);
        if (brace == formatValue.size()) break;
        if (formatValue.substr(brace + 1, 1) == formatValue.substr(brace, 1)) {
            text += formatValue[brace];
            i = brace + 2;
            continue;
        }
        const size_t end = formatValue.find('}', brace);
        if (formatValue[brace] == '}' || end == std::string_view::npos) return std::string(formatValue);
        const auto placeholder = Read(formatValue.substr(brace + 1, end - brace - 1));
        if (!placeholder || placeholder->index >= args.size() ||
            !args.begin()[placeholder->index].AppendTo(text, placeholder->format)) {
            return std::string(formatValue);
        }
        i = end + 1;
    }
    return text;
}

}  // namespace game
