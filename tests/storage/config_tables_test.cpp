#include "storage/config_tables.h"

#include "engine/base/log.h"
#include "proto/gear_config.pb.h"
#include "proto/levelmap_config.pb.h"
#include "proto/user_record.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "tests/scripted_tables.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using Torvane::Game::PBGearConfig;
using Torvane::Game::PBStageGroupConfig;

// Tables that a test brings.
class ConfigTablesTest : public testing::Test {
  protected:
    void SetUp() override {
        ConfigTables::SetReader([this](const std::string& asset) -> engine::Result<std::string> {
            ++reads;
            const auto found = assets.find(asset);
            if (found == assets.end()) return engine::Error{asset + " isn't there"};
            return found->second;
        });
        previousLog = engine::SetLogWriter([this](engine::LogKind, std::string_view text) { log += text; });
    }
    void TearDown() override {
        ConfigTables::SetReader({});
        engine::SetLogWriter(previousLog);
    }
    static std::string GearTable(std::vector<int> ids) {
        Torvane::Game::PBGearConfigDatabase table;
        for (const int id : ids) {
            auto* entry = table.add_configs_map();
            entry->set_key(id);
            entry->mutable_value()->set_gearid(id);
            entry->mutable_value()->set_gearstarlevel(table.configs_map_size());
        }
        return table.SerializeAsString();
    }
    std::vector<int> GetGearIds() {
        std::vector<int> ids;
        for (const PBGearConfig& row : GetAllConfigs<PBGearConfig>()) ids.push_back(row.gearid());
        return ids;
    }

    std::map<std::string, std::string> assets;
    engine::LogWriter previousLog;
    std::string log;
    int reads = 0;
};

TEST_F(ConfigTablesTest, KeepsTheStoredOrderAndReadsOnce) {
    assets["PBGearConfigDatabase.bytes"] = GearTable({30, 10, 20});
    EXPECT_THAT(GetGearIds(), ElementsAre(30, 10, 20));
    EXPECT_EQ(GetConfig<PBGearConfig>(20)->gearstarlevel(), 3);
    EXPECT_EQ(GetConfig<PBGearConfig>(99), nullptr);
    EXPECT_EQ(reads, 1);
}

TEST_F(ConfigTablesTest, LaterRowTakesTheEarlierOnesPlace) {
    assets["PBGearConfigDatabase.bytes"] = GearTable({1, 2, 1});
    EXPECT_THAT(GetGearIds(), ElementsAre(1, 2));
    EXPECT_EQ(GetConfig<PBGearConfig>(1)->gearstarlevel(), 3);
}

TEST_F(ConfigTablesTest, MissingOrDamagedTableIsToldAndTriedAgain) {
    EXPECT_THAT(GetGearIds(), ElementsAre());
    EXPECT_THAT(log, HasSubstr("PBGearConfigDatabase.bytes isn't there"));
    assets["PBGearConfigDatabase.bytes"] = "\xff\xff";
    EXPECT_EQ(GetConfig<PBGearConfig>(1), nullptr);
    EXPECT_THAT(log, HasSubstr("PBGearConfig is damaged"));
    assets["PBGearConfigDatabase.bytes"] = GearTable({1});
    EXPECT_NE(GetConfig<PBGearConfig>(1), nullptr);
}

TEST_F(ConfigTablesTest, EmptyAssetIsAnEmptyTable) {
    assets["PBGearConfigDatabase.bytes"] = "";
    EXPECT_TRUE(ConfigTables::Load("PBGearConfig"));
    EXPECT_FALSE(ConfigTables::Load("PBUserModel"));
}

TEST(ScriptedTables, AreWhatTheRulesRead) {
    ScriptedTables tables{{"PBGearConfig", "GearID,GearRandomAttributeIDs\n7,5|6\n"}};
    EXPECT_EQ(Column(GetConfig<PBGearConfig>(7)->gearrandomattributeids()).Get(1), 6);
    EXPECT_EQ(GetAllConfigs<PBStageGroupConfig>().Count(), 0);
    tables.Write("PBGearConfig", "GearID\n8\n");
    EXPECT_FALSE(GetConfig<PBGearConfig>(7));
    EXPECT_TRUE(GetConfig<PBGearConfig>(8));
}

TEST(Column, ReadsListsAndMapsInStoredOrder) {
    PBStageGroupConfig row;
    const auto add = [&](int key, int value) {
        auto* entry = row.add_stageids();
        entry->set_key(key);
        entry->set_value(value);
    };
    add(0, 7);
    add(1, 8);
    EXPECT_EQ(Column(row.stageids()).Get(1), 8);
    EXPECT_EQ(Column(row.stageids()).Get(2), 0);
    add(0, 9);
    std::vector<int> values;
    for (const auto& entry : Column(row.stageids())) values.push_back(entry.value());
    EXPECT_THAT(values, ElementsAre(9, 8));
    EXPECT_EQ(Column(row.stageids()).Get(0), 9);
}

}  // namespace
}  // namespace game
