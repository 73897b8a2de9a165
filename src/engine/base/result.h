#pragma once
#include <string>
#include <utility>
#include <variant>

namespace engine {

// What went wrong, in words for the log, with the number that callers may branch on.
struct Error {
    std::string message;
    int code = 0;
};

// Either the value that was asked for or the Error that says why there is none.
template <class T>
class [[nodiscard]] Result {
  public:
    Result(T value) : m_content(std::in_place_index<0>, std::move(value)) {}
    Result(Error error) : m_content(std::in_place_index<1>, std::move(error)) {}

    bool IsOk() const { return m_content.index() == 0; }
    explicit operator bool() const { return IsOk(); }

    T& operator*() & { return std::get<0>(m_content); }
    const T& operator*() const& { return std::get<0>(m_content); }
    // By value, so that the values of a result that nobody keeps can be walked.
    T operator*() && { return std::get<0>(std::move(m_content)); }
    T* operator->() { return &std::get<0>(m_content); }
    const T* operator->() const { return &std::get<0>(m_content); }

    const Error& GetError() const { return std::get<1>(m_content); }

  private:
    std::variant<T, Error> m_content;
};

// The result of an action that yields nothing but its success.
template <>
class [[nodiscard]] Result<void> {
  public:
    Result() = default;
    Result(Error error) : m_error(std::move(error)), m_failed(true) {}

    bool IsOk() const { return !m_failed; }
    explicit operator bool() const { return IsOk(); }
    const Error& GetError() const { return m_error; }

  private:
    Error m_error;
    bool m_failed = false;
};

}  // namespace engine
