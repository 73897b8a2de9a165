#include <google/protobuf/descriptor.h>

#include <filesystem>

#include "assets/asset_bundle_manager.h"
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "storage/config_tables.h"

namespace game {
namespace {

// The tables that the app ships with, read the way the game reads them.
class PackedTablesTest : public testing::Test {
  protected:
    void SetUp() override {
        device.facts.builtInFolder = CONTENT_FOLDER;
        AssetBundleManager::Reset();
        ConfigTables::SetReader({});
    }
    void TearDown() override {
        AssetBundleManager::Reset();
        ConfigTables::SetReader({});
    }

    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
};

std::vector<std::string> GetRowNames() {
    std::vector<std::string> names;
    const std::filesystem::path folder = std::filesystem::path(CONTENT_FOLDER) / "../../proto";
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        const auto* schema = google::protobuf::DescriptorPool::generated_pool()->FindFileByName(
            "proto/" + file.path().filename().string());
        for (int i = 0; schema && i < schema->message_type_count(); ++i)
            if (schema->message_type(i)->name().ends_with("Config"))
                names.push_back(schema->message_type(i)->name());
    }
    return names;
}

TEST_F(PackedTablesTest, HoldEveryTable) {
    const std::vector<std::string> names = GetRowNames();
    EXPECT_EQ(names.size(), 102u);
    for (const std::string& name : names) {
        const engine::Result<const ConfigRows*> rows = ConfigTables::Load(name);
        EXPECT_TRUE(rows) << rows.GetError().message;
    }
}

}  // namespace
}  // namespace game
