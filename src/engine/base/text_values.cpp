#include "engine/base/text_values.h"

#include <charconv>
#include <cmath>

namespace engine {

template <class Number>
std::optional<Number> ReadNumber(std::string_view text) {
    Number number{};
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    const bool isNumber = error == std::errc() && stop == end && std::isfinite(double(number));
    return isNumber ? std::optional(number) : std::nullopt;
}
template std::optional<int> ReadNumber(std::string_view);
template std::optional<float> ReadNumber(std::string_view);
template std::optional<double> ReadNumber(std::string_view);

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    while (true) {
        const size_t end = text.find(separator);
        pieces.push_back(text.substr(0, end));
        if (end == std::string_view::npos) return pieces;
        text.remove_prefix(end + 1);
    }
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view BLANKS = " \t\r\n";
    const size_t begin = text.find_first_not_of(BLANKS);
    if (begin == std::string_view::npos) return {};
    return text.substr(begin, text.find_last_not_of(BLANKS) + 1 - begin);
}

}  // namespace engine
