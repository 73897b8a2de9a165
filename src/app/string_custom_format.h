#pragma once
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

// A value that fills a placeholder: a number, a text, or anything with a text of its own, such as an amount.
class FormatArgument {
  public:
    template <std::integral T>
    requires(!std::same_as<T, bool>) FormatArgument(T value) : m_kind(Kind::Whole), m_whole(int64_t(value)) {}
    FormatArgument(std::same_as<double> auto value) : m_kind(Kind::Double), m_real(value) {}
    FormatArgument(std::same_as<float> auto value) : m_kind(Kind::Float), m_real(double(value)) {}
    FormatArgument(std::convertible_to<std::string_view> auto const& text)
        : m_kind(Kind::Text), m_text(text) {}
    template <class T>
    requires requires(const T& value) {
        { value.ToString() } -> std::same_as<std::string>;
    }
    FormatArgument(const T& value) : m_kind(Kind::OwnText), m_ownText(value.ToString()) {}

    // Appends the value in this format; false when it has no such format.
    bool AppendTo(std::string& text, std::string_view format) const;

  private:
    enum class Kind { Whole, Double, Float, Text, OwnText };

    Kind m_kind;
    int64_t m_whole = 0;
    double m_real = 0;
    std::string_view m_text;
    std::string m_ownText;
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
