// What the dark rush relies on in the game's own tables.
#include <map>

#include "darkrush/dark_rush_controller.h"
#include "proto/battle_config.pb.h"
#include "proto/darkrush_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "tests/packed_content.h"

namespace game {
namespace {

using namespace Torvane::Game;

class DarkRushTablesTest : public PackedContent {};

TEST_F(DarkRushTablesTest, EachDayHasFortyWavesAndItsLoot) {
    EXPECT_EQ(GetAllConfigs<PBBlackStageConfig>().Count(), 7);
    for (const auto& stage : GetAllConfigs<PBBlackStageConfig>()) {
        const std::string id = std::to_string(stage.blackstageid());
        int waves = 0;
        for (const auto* list :
             {&stage.monsterpackageid1(), &stage.monsterpackageid2(), &stage.monsterpackageid3(),
              &stage.monsterpackageid4(), &stage.monsterpackageid5(), &stage.monsterpackageid6(),
              &stage.monsterpackageid7(), &stage.monsterpackageid8(), &stage.monsterpackageid9(),
              &stage.monsterpackageid10()})
            waves += list->size();
        int counted = 0;
        for (const auto& entry : stage.monsterpackagemember()) counted += entry.value();
        EXPECT_EQ(waves, 40) << id;
        EXPECT_EQ(counted, 40) << id;
        EXPECT_EQ(stage.blackbuffid_size(), stage.blackbuffweight_size());
        for (const int size : {stage.lootparameter_size(), stage.lootcurrencyprobability_size(),
                               stage.lootcurrencybasenum_size(), stage.lootcurrencynummin_size(),
                               stage.lootcurrencynummax_size()})
            EXPECT_EQ(size, stage.lootcurrencyid_size()) << id;
        for (const char* text : {"darkRush.stage.name.", "darkRush.boss.name.", "darkRush.stage.desc."})
            ExpectText(text + id);
    }
}

// The text of a buff is written for heroes or for monsters.
TEST_F(DarkRushTablesTest, EachPowerSaysWhatItDoes) {
    std::map<int32_t, std::string> sides;
    for (const auto& power : GetAllConfigs<PBBlackBuffConfig>()) {
        const auto check = [&](const auto& buffs, const std::string& side) {
            for (const auto& entry : Column(buffs)) {
                ExpectText("blackbuff.desc." + std::to_string(entry.value()));
                const std::string known = sides.emplace(entry.value(), side).first->second;
                EXPECT_EQ(known, side) << entry.value();
            }
        };
        check(power.blackbuffparameterb(),
              power.blackbuffparametera().empty() ? "all heroes" : "some heroes");
        check(power.blackbuffparameterc(), "monsters");
        const std::string text = DarkRushController::GetBlackBuffDesc(power.blackbuffid());
        EXPECT_NE(text, "");
        EXPECT_EQ(text.find('{'), std::string::npos) << text;
    }
}

}  // namespace
}  // namespace game
