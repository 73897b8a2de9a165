// What the rules of quests rely on in the game's own table.
#include <set>

#include "app/localization_service.h"
#include "assets/asset_bundle_manager.h"
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "proto/quests_config.pb.h"
#include "quests/quest_model.h"
#include "storage/config_access.h"

namespace game {
namespace {

using Torvane::Game::PBQuestConfig;

class QuestTablesTest : public testing::Test {
  protected:
    void SetUp() override { UseContent(CONTENT_FOLDER); }
    void TearDown() override { UseContent(""); }
    void UseContent(const std::string& folder) {
        device.facts.builtInFolder = folder;
        AssetBundleManager::Reset();
        ConfigTables::SetReader({});
        LocalizationService::Instance().ReadFiles();
    }

    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
};

TEST_F(QuestTablesTest, EveryQuestComesCanBeDoneAndHasItsTexts) {
    const std::set<int32_t> standStill{6, 7, 13, 14, 15};
    int mainChains = 0;
    for (const PBQuestConfig& quest : GetAllConfigs<PBQuestConfig>()) {
        const int32_t id = quest.questid();
        const bool isMain = quest.questtypeid() == QuestKind::NORMAL_QUEST;
        if (isMain && quest.prequestid() == 0) {
            ++mainChains;
            EXPECT_EQ(quest.minplayerlevel(), 1) << id << " would never come";
        }
        if (!isMain) {
            EXPECT_GT(quest.minplayerlevel(), 1) << id << " would come with the first start";
            EXPECT_EQ(quest.prequestid(), 0) << id << " would wait for ever";
            EXPECT_GE(quest.maxplayerlevel(), 999) << id << " would come back with each second level";
        }
        EXPECT_FALSE(standStill.contains(quest.questconditiontype())) << id << " can't be done";
        EXPECT_GT(quest.questrewardplayerexp(), 0) << id;
        EXPECT_EQ(quest.questrewardcurrencyids_size(), quest.questrewardcurrencynum_size()) << id;
        for (const char* key : {"quest.item.name.", "quest.item.desc."})
            EXPECT_NE(LocalizationService::Instance().Get(key + std::to_string(id), ""), "") << key << id;
    }
    EXPECT_EQ(mainChains, 10);
}

}  // namespace
}  // namespace game
