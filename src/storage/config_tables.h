#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/result.h"

namespace google::protobuf {
class Message;
}

namespace game {

// The rows of one config table, in stored order and by id. Rows are shared by everybody and never change.
class ConfigRows {
  public:
    using Message = google::protobuf::Message;

    const Message* Find(int32_t id) const {
        const auto found = m_byId.find(id);
        return found == m_byId.end() ? nullptr : m_rows[found->second];
    }
    const std::vector<const Message*>& GetRows() const { return m_rows; }

  private:
    friend class ConfigTables;
    std::shared_ptr<void> m_memory;  // what the rows live in
    std::vector<const Message*> m_rows;
    std::unordered_map<int32_t, size_t> m_byId;
};

// Reads the game's tables out of the config bundle, each on its first use, and keeps them.
class ConfigTables {
  public:
    // The table whose rows are of this message, such as "PBHeroConfig". An error names what is missing or
    // damaged; the next call tries again.
    static engine::Result<const ConfigRows*> Load(const std::string& rowName);

    // Gives the bytes of an asset, such as "PBHeroConfigDatabase.bytes".
    using Reader = std::function<engine::Result<std::string>(const std::string& asset)>;
    // Reads from somewhere else than the bundle and forgets all tables. For tests; an empty one restores it.
    static void SetReader(Reader reader);
    // Changes when all tables have been forgotten.
    static int GetGeneration();

    static engine::Result<ConfigRows> Parse(const std::string& rowName, const std::string& bytes);
};

}  // namespace game
