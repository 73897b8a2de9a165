/*
 * Turns the bytes of a config table into rows that can be found by id, and keeps each table after
 * its first load. The bytes come from a reader, by default the config bundle, and are parsed
 * through protobuf reflection, so no table type is named here. Tables and reader share one state;
 * replacing the reader empties it and raises the generation, by which holders of old pointers
 * notice that they must load again.
 */
#include "storage/config_tables.h"

#include <google/protobuf/arena.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include "assets/asset_bundle_config_map.h"
#include "assets/asset_manager.h"
#include "engine/base/static_state.h"
#include "engine/files/bundle.h"

namespace game {
namespace {

namespace pb = google::protobuf;

engine::Result<std::string> ReadFromBundle(const std::string& asset) {
    const auto bundle =
        AssetManager::LoadAssetBundleFromStreamingAssetsWithName(AssetBundleConfigMap::AB_CONFIGS);
    if (!bundle) return engine::Error{"the config bundle is missing"};
    return bundle->Read(asset);
}

struct State {
    ConfigTables::Reader read = ReadFromBundle;
    std::unordered_map<std::string, ConfigRows> tables;  // rows are pointed at: they stay where they are
    int generation = 0;
};
State& GetState() {
    static State s_configTablesState;
    return s_configTablesState;
}

const engine::StaticState s_configTablesState(engine::StaticState::OfProcess,
                                              [] { ConfigTables::SetReader(nullptr); });

}  // namespace

void ConfigTables::SetReader(Reader reader) {
    // This frees the rows as well, so pointers from earlier loads are dead from here on. The new
    // generation makes GetAllConfigs drop the pointer it holds.
    GetState().tables.clear();
    ++GetState().generation;
    GetState().read = reader ? std::move(reader) : ReadFromBundle;
}

int ConfigTables::GetGeneration() { return GetState().generation; }

engine::Result<const ConfigRows*> ConfigTables::Load(const std::string& rowName) {
    State& state = GetState();
    if (const auto known = state.tables.find(rowName); known != state.tables.end()) return &known->second;
    const engine::Result<std::string> bytes = state.read(rowName + "Database.bytes");
    // Nothing is stored on an error, which is why the next call reads again.
    if (!bytes) return engine::Error{fmt::format("config table {}: {}", rowName, bytes.GetError().message)};
    engine::Result<ConfigRows> rows = Parse(rowName, *bytes);
    if (!rows) return rows.GetError();
    return &state.tables.emplace(rowName, std::move(*rows)).first->second;
}

// The table message is known by name only, so that one function serves all tables.
engine::Result<ConfigRows> ConfigTables::Parse(const std::string& rowName, const std::string& bytes) {
    const pb::Descriptor* type =
        pb::DescriptorPool::generated_pool()->FindMessageTypeByName("Torvane.Game." + rowName + "Database");
    if (!type) return engine::Error{fmt::format("there is no config table {}", rowName)};
    ConfigRows rows;
    // The table and its rows are allocated in the arena and go with it, so nothing is deleted
    // singly. The rows hold it by a shared pointer and keep it alive after this function returns.
    const auto arena = std::make_shared<pb::Arena>();
    rows.m_memory = arena;
    pb::Message* table = pb::MessageFactory::generated_factory()->GetPrototype(type)->New(arena.get());
    if (!table->ParseFromString(bytes))
        return engine::Error{fmt::format("config table {} is damaged", rowName)};

    // Field 1 of a table must be its repeated entries, each with an int32 id in field 1 and the
    // row in field 2. Reflection aborts the program on a field of another type.
    const pb::FieldDescriptor* map = type->FindFieldByNumber(1);
    const pb::FieldDescriptor* key = map->message_type()->FindFieldByNumber(1);
    const pb::FieldDescriptor* value = map->message_type()->FindFieldByNumber(2);
    const pb::Reflection* reflection = table->GetReflection();
    const int count = reflection->FieldSize(*table, map);
    rows.m_rows.reserve(size_t(count));
    rows.m_byId.reserve(size_t(count));
    for (int i = 0; i < count; ++i) {
        const pb::Message& entry = reflection->GetRepeatedMessage(*table, map, i);
        const pb::Reflection* inside = entry.GetReflection();
        const pb::Message* row = &inside->GetMessage(entry, value);
        // An id that comes twice keeps its first place but gets the later row: ids 7, 9, 7 give
        // two rows, the second 7 and then 9.
        const auto [place, isNew] = rows.m_byId.try_emplace(inside->GetInt32(entry, key), rows.m_rows.size());
        if (isNew)
            rows.m_rows.push_back(row);
        else
            rows.m_rows[place->second] = row;
    }
    return rows;
}

}  // namespace game
