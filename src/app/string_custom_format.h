#pragma once
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace game {

// A value that fills a placeholder: a number, a text, or anything with a text of its own, such as an amount.
class FormatArgument {
  public:
    template <std::integral T>
        requires(!std::same_as<T, bool>)
    FormatArgument(T value) : m_value(int64_t(value)) {}
    FormatArgument(std::same_as<double> auto value) : m_value(value) {}
    FormatArgument(std::same_as<float> auto value) : m_value(value) {}
    FormatArgument(std::convertible_to<std::string_view> auto const& text)
        : m_value(std::string_view(text)) {}
    template <class T>
        requires requires(const T& value) {
            { value.ToString() } -> std::same_as<std::string>;
        }
    FormatArgument(const T& value) : m_value(value.ToString()) {}

    // Appends the value in this format; false when it has no such format.
    bool AppendTo(std::string& text, std::string_view format) const;

  private:
    std::variant<int64_t, double, float, std::string_view, std::string> m_value;
};

namespace StringCustomFormat {

// The numbers of the values that a text asks for, in their order in the text; nothing when it has a fault.
std::optional<std::vector<size_t>> FindPlaceholders(std::string_view formatValue);

std::string CustomFormat(std::string_view formatValue, std::initializer_list<FormatArgument> args);

// Fills the placeholders of a text: "{0}", "{0:N1}" with a format of FormatNumber, or "{@0:days}" with a word
// for the translator. "{{" and "}}" stand for single braces. A text with a fault in it is shown as it stands.
template <class... Args>
std::string CustomFormat(std::string_view formatValue, const Args&... args) {
    return CustomFormat(formatValue, {FormatArgument(args)...});
}

}  // namespace StringCustomFormat
}  // namespace game
