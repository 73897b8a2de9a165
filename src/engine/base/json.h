#pragma once
#include <concepts>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

// A value of a JSON text: nothing, true or false, a number, a text, a list or an object.
//
// Texts come from outside, so reading never fails: what isn't there, or is of another kind than asked for,
// reads as nothing, 0, "" or an empty list.
//
//   const Json answer = Json::Parse(text);
//   for (const Json& day : answer["days"].Elements()) Count(day["steps"].Whole());
//
//   Json(Json::Object{{"date", day}, {"steps", 120}}).Write()
class Json {
  public:
    using List = std::vector<Json>;
    using Object = std::map<std::string, Json, std::less<>>;

    Json() = default;
    Json(bool value) : m_value(value) {}
    Json(std::integral auto value) : m_value(int64_t(value)) {}
    Json(std::floating_point auto value) : m_value(double(value)) {}
    Json(std::string text) : m_value(std::move(text)) {}
    Json(std::string_view text) : m_value(std::string(text)) {}
    Json(const char* text) : m_value(std::string(text)) {}
    Json(List list) : m_value(std::move(list)) {}
    Json(Object object) : m_value(std::move(object)) {}

    // Nothing for a damaged text. What is nested without end is left out.
    static Json Parse(std::string_view text);
    // On one line, or with each level indented by so many blanks. Bytes that are no text are replaced.
    std::string Write(int indent = -1) const;

    bool IsNothing() const { return std::holds_alternative<std::monostate>(m_value); }
    bool IsWhole() const { return std::holds_alternative<int64_t>(m_value); }
    bool IsNumber() const { return IsWhole() || std::holds_alternative<double>(m_value); }
    bool IsText() const { return std::holds_alternative<std::string>(m_value); }
    bool IsList() const { return std::holds_alternative<List>(m_value); }
    bool IsObject() const { return std::holds_alternative<Object>(m_value); }

    bool IsTrue() const;
    int64_t Whole(int64_t fallback = 0) const;
    double Number(double fallback = 0) const;
    const std::string& Text() const&;
    const List& Elements() const&;
    const Object& Members() const&;
    const Json& operator[](std::string_view name) const&;
    // By value, so that a text can be read and walked in one line.
    std::string Text() && { return std::as_const(*this).Text(); }
    List Elements() && { return std::as_const(*this).Elements(); }
    Object Members() && { return std::as_const(*this).Members(); }
    Json operator[](std::string_view name) && { return std::as_const(*this)[name]; }

  private:
    class Builder;
    std::variant<std::monostate, bool, int64_t, double, std::string, List, Object> m_value;
};

}  // namespace engine
