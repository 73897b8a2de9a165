#pragma once
#include <initializer_list>
#include <list>
#include <unordered_map>
#include <utility>

namespace game {

// A map that is walked in the order in which its keys were added, as stored records, prices and the wallet
// need it. References to its values stay good until that value is removed.
template <class Key, class Value>
class OrderedMap {
  public:
    using value_type = std::pair<const Key, Value>;
    using iterator = typename std::list<value_type>::iterator;
    using const_iterator = typename std::list<value_type>::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> entries) {
        for (const value_type& entry : entries) (*this)[entry.first] = entry.second;
    }
    OrderedMap(const OrderedMap& other) : m_entries(other.m_entries) { BuildIndex(); }
    OrderedMap(OrderedMap&& other) noexcept { swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept {
        swap(other);
        return *this;
    }

    void swap(OrderedMap& other) noexcept {
        m_entries.swap(other.m_entries);
        m_index.swap(other.m_index);
    }

    // The value, added at the end when there is none.
    Value& operator[](const Key& key) {
        const auto found = m_index.find(key);
        if (found != m_index.end()) return found->second->second;
        const iterator added = m_entries.emplace(m_entries.end(), key, Value{});
        m_index.emplace(key, added);
        return added->second;
    }

    Value* Find(const Key& key) {
        const auto found = m_index.find(key);
        return found == m_index.end() ? nullptr : &found->second->second;
    }
    const Value* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool contains(const Key& key) const { return m_index.contains(key); }

    // Removes the entry; the others keep their order. False when there was none.
    bool erase(const Key& key) {
        const auto found = m_index.find(key);
        if (found == m_index.end()) return false;
        m_entries.erase(found->second);
        m_index.erase(found);
        return true;
    }
    void clear() {
        m_index.clear();
        m_entries.clear();
    }

    size_t size() const { return m_entries.size(); }
    bool empty() const { return m_entries.empty(); }
    iterator begin() { return m_entries.begin(); }
    iterator end() { return m_entries.end(); }
    const_iterator begin() const { return m_entries.begin(); }
    const_iterator end() const { return m_entries.end(); }

    friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a.m_entries == b.m_entries; }

  private:
    void BuildIndex() {
        for (iterator entry = m_entries.begin(); entry != m_entries.end(); ++entry) {
            m_index.emplace(entry->first, entry);
        }
    }

    std::list<value_type> m_entries;
    std::unordered_map<Key, iterator> m_index;
};

}  // namespace game
