#pragma once
#include <google/protobuf/repeated_ptr_field.h>

#include <algorithm>
#include <cstdint>
#include <vector>

namespace game {

// A column that holds more than one value, as the schemas write it: entries of key and value in stored order.
// In a list the keys are the positions 0, 1, 2 ... Of a key that comes twice, the later value counts, in the
// earlier one's place.
//
//   for (const auto& entry : Column(row.stageids())) Visit(entry.value());
//   const double amount = Column(row.currencynums()).Get(position);
template <class Entry>
class Column {
  public:
    using Entries = google::protobuf::RepeatedPtrField<Entry>;

    explicit Column(const Entries& entries) : m_entries(&entries) {
        // Nearly always the keys ascend, and then none can come twice.
        const bool ascends =
            std::adjacent_find(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) {
                return a.key() >= b.key();
            }) == entries.end();
        if (!ascends) OrderWithoutRepeats();
    }

    int Count() const { return m_order.empty() ? m_entries->size() : int(m_order.size()); }
    bool IsEmpty() const { return m_entries->empty(); }

    // The entry in the n-th place; not the one with that key.
    const Entry& At(int place) const {
        return (*m_entries)[m_order.empty() ? place : m_order[size_t(place)]];
    }

    const Entry* Find(int32_t key) const {
        // A list's keys are its places.
        if (m_order.empty() && key >= 0 && key < m_entries->size() && (*m_entries)[key].key() == key)
            return &(*m_entries)[key];
        for (int place = 0; place < Count(); ++place)
            if (At(place).key() == key) return &At(place);
        return nullptr;
    }
    bool Has(int32_t key) const { return Find(key) != nullptr; }
    // An empty value when the column has no such key.
    decltype(auto) Get(int32_t key) const {
        const Entry* entry = Find(key);
        return entry ? entry->value() : Entry::default_instance().value();
    }

    class Iterator {
      public:
        Iterator(const Column& column, int place) : m_column(&column), m_place(place) {}
        const Entry& operator*() const { return m_column->At(m_place); }
        Iterator& operator++() {
            ++m_place;
            return *this;
        }
        bool operator==(const Iterator& other) const { return m_place == other.m_place; }

      private:
        const Column* m_column;
        int m_place;
    };
    Iterator begin() const { return {*this, 0}; }
    Iterator end() const { return {*this, Count()}; }

  private:
    void OrderWithoutRepeats() {
        for (int place = 0; place < m_entries->size(); ++place) {
            const auto earlier = std::find_if(m_order.begin(), m_order.end(), [&](int known) {
                return (*m_entries)[known].key() == (*m_entries)[place].key();
            });
            if (earlier == m_order.end())
                m_order.push_back(place);
            else
                *earlier = place;
        }
    }

    const Entries* m_entries;
    std::vector<int> m_order;  // empty when the stored order will do
};

}  // namespace game
