#pragma once
#include <google/protobuf/message.h>

#include <map>
#include <memory>
#include <string>

#include "storage/config_tables.h"

namespace game {

// Config tables with only the rows that a test brings; all others are empty while it lives.
//
//   ConfigRowsScope configs;
//   configs.Add<PBGearConfigDatabase>(7).set_gearstarlevel(3);
class ConfigRowsScope {
  public:
    ConfigRowsScope() {
        ConfigTables::SetReader([this](const std::string& asset) -> engine::Result<std::string> {
            const auto table = m_tables.find(asset);
            return table == m_tables.end() ? std::string() : table->second->SerializeAsString();
        });
    }
    ConfigRowsScope(const ConfigRowsScope&) = delete;
    ~ConfigRowsScope() { ConfigTables::SetReader({}); }

    // The new row. A table is read when its first row is asked for: add all of them before.
    template <class Database>
    auto& Add(int32_t id) {
        auto& table = m_tables[Database::descriptor()->name() + ".bytes"];
        if (!table) table = std::make_unique<Database>();
        auto* entry = static_cast<Database&>(*table).add_configs_map();
        entry->set_key(id);
        return *entry->mutable_value();
    }

  private:
    std::map<std::string, std::unique_ptr<google::protobuf::Message>> m_tables;  // by asset
};

}  // namespace game
