#pragma once
#include <algorithm>
#include <vector>

namespace game {

// The slots of a team, of which there are always the same number. An empty slot holds an empty value: no
// text, no object.
template <class T>
class Formation {
  public:
    explicit Formation(int length) : m_data(size_t(length)) {}

    int Capacity() const { return int(m_data.size()); }
    // How many slots are taken.
    int Count() const {
        return int(std::ranges::count_if(m_data, [](const T& value) { return value != T(); }));
    }
    bool Contains(const T& value) const { return std::ranges::find(m_data, value) != m_data.end(); }

    // Slots count from 0.
    T& operator[](int index) { return m_data[size_t(index)]; }
    const T& operator[](int index) const { return m_data[size_t(index)]; }
    // For an index from outside: false when there is no such slot.
    bool Set(T value, int index) {
        if (index < 0 || index >= Capacity()) return false;
        m_data[size_t(index)] = std::move(value);
        return true;
    }

    void Clear(int index) { m_data[size_t(index)] = T(); }
    void ClearAll() { std::ranges::fill(m_data, T()); }

    auto begin() const { return m_data.begin(); }
    auto end() const { return m_data.end(); }

    friend bool operator==(const Formation&, const Formation&) = default;

  private:
    std::vector<T> m_data;
};

}  // namespace game
