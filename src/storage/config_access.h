#pragma once
#include <cstdint>
#include <string>

#include "engine/base/log.h"
#include "storage/config_tables.h"

namespace game {

// All rows of one config table, in stored order.
template <class Row>
class ConfigTable {
  public:
    explicit ConfigTable(const ConfigRows* rows) : m_rows(rows) {}

    int Count() const { return m_rows ? int(m_rows->GetRows().size()) : 0; }
    const Row* Find(int32_t id) const { return m_rows ? static_cast<const Row*>(m_rows->Find(id)) : nullptr; }

    class Iterator {
      public:
        explicit Iterator(const ConfigRows::Message* const* place) : m_place(place) {}
        const Row& operator*() const { return *static_cast<const Row*>(*m_place); }
        Iterator& operator++() {
            ++m_place;
            return *this;
        }
        bool operator==(const Iterator&) const = default;

      private:
        const ConfigRows::Message* const* m_place;
    };
    Iterator begin() const { return Iterator(m_rows ? m_rows->GetRows().data() : nullptr); }
    Iterator end() const {
        return Iterator(m_rows ? m_rows->GetRows().data() + m_rows->GetRows().size() : nullptr);
    }

  private:
    const ConfigRows* m_rows;
};

// The whole table. One that can't be read is logged, counts as empty, and is tried again next time.
template <class Row>
ConfigTable<Row> GetAllConfigs() {
    static const ConfigRows* s_rows = nullptr;
    static int s_generation = -1;
    if (s_generation != ConfigTables::GetGeneration()) {
        const engine::Result<const ConfigRows*> rows = ConfigTables::Load(Row::descriptor()->name());
        if (!rows) {
            engine::LogError(rows.GetError().message);
            return ConfigTable<Row>(nullptr);
        }
        s_rows = *rows;
        s_generation = ConfigTables::GetGeneration();
    }
    return ConfigTable<Row>(s_rows);
}

// The one road to the game's content: the row with this id, or nothing. Include the row's generated header
// where you ask:
//
//   const PBHeroConfig* config = GetConfig<PBHeroConfig>(heroId);
template <class Row>
const Row* GetConfig(int32_t id) {
    return GetAllConfigs<Row>().Find(id);
}

}  // namespace game
