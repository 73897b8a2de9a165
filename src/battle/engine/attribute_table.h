#pragma once
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <utility>
#include <vector>

namespace game {

// Amounts by attribute id: what a hero can do, or what gear, runes and pets add to it. It is walked in the
// order in which the ids came. Made for the few dozen attributes that there are, it finds faster than a map.
class AttributeTable {
  public:
    using Entry = std::pair<int32_t, double>;

    AttributeTable() = default;
    AttributeTable(std::initializer_list<Entry> entries) {
        for (const auto& [id, amount] : entries) (*this)[id] = amount;
    }

    // Added with 0 when there is none.
    double& operator[](int32_t id) {
        const auto found = Place(id);
        return found == m_entries.end() ? m_entries.emplace_back(id, 0.0).second : found->second;
    }
    // 0 when there is none.
    double Get(int32_t id) const {
        const auto found = const_cast<AttributeTable*>(this)->Place(id);
        return found == m_entries.end() ? 0.0 : found->second;
    }
    bool Has(int32_t id) const { return const_cast<AttributeTable*>(this)->Place(id) != m_entries.end(); }
    void Add(const AttributeTable& other) {
        for (const auto& [id, amount] : other.m_entries) (*this)[id] += amount;
    }

    size_t size() const { return m_entries.size(); }
    bool empty() const { return m_entries.empty(); }
    void clear() { m_entries.clear(); }
    auto begin() const { return m_entries.begin(); }
    auto end() const { return m_entries.end(); }

    friend bool operator==(const AttributeTable&, const AttributeTable&) = default;

  private:
    std::vector<Entry>::iterator Place(int32_t id) {
        return std::find_if(m_entries.begin(), m_entries.end(),
                            [id](const Entry& e) { return e.first == id; });
    }

    std::vector<Entry> m_entries;
};

}  // namespace game
