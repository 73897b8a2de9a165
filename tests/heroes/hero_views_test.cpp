// What the hero pages show, without a page.
#include "gear/views/gear_slot_cell_view.h"
#include "gear/views/hero_choice_gear_content_view.h"
#include "heroes/views/hero_detail_clothes_tab_cell.h"
#include "heroes/views/hero_detail_skill_content_view.h"
#include "heroes/views/skill_update_alert.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "skins/skin_wardrobe.h"
#include "storage/config_access.h"
#include "tests/heroes/heroes_fixture.h"

namespace game {
namespace {

using Torvane::Game::PBPassiveSkillConfig;

class HeroViewsTest : public HeroesFixture {
  protected:
    void SetUp() override { SignIn(); }

    // The places as a player sees them: "L" locked, "+" empty, else the level, with "^" when he can pay the
    // next.
    static std::string Draw(const HeroSkillCells& cells) {
        std::string text;
        for (const auto& cell : cells) {
            text += cell.showLock       ? "L"
                    : cell.showEmpty    ? "+"
                    : cell.showMaxLevel ? "MAX"
                                        : std::to_string(cell.level);
            text += cell.showUpgrade ? "^ " : " ";
            EXPECT_EQ(cell.showLock, !cell.lockedTip.empty());
            EXPECT_EQ(cell.showLock || cell.showEmpty, cell.skillName.empty());
        }
        return text;
    }
};

TEST_F(HeroViewsTest, PlacesForSkills) {
    HeroModel& hero = Hero();
    EXPECT_EQ(Draw(SetupInitializeViewModels(hero)), "1 L ");
    EXPECT_EQ(Draw(SetupPassiveViewModels(hero)), "L L L L L ");

    GivePlenty();
    hero.Test_SetStar(5);
    hero.InitialSkills.UnlockSlots(2);
    hero.PassiveSkills = {10010101, 0, 0, 0, 0};
    for (const auto& skill : GetAllConfigs<PBPassiveSkillConfig>()) {
        if (skill.passiveskillid() == skill.rearpassiveskillid())
            hero.PassiveSkills[1] = skill.passiveskillid();
        if (skill.skilllevel() == 1) hero.PassiveSkills[0] = skill.passiveskillid();
    }
    EXPECT_EQ(Draw(SetupInitializeViewModels(hero)), "1^ + ");
    const int last = GetConfig<PBPassiveSkillConfig>(hero.PassiveSkills[1])->skilllevel();
    EXPECT_EQ(Draw(SetupPassiveViewModels(hero)), fmt::format("1^ {} L L L ", last));

    // A skill that is gone from the tables has no cell.
    hero.ReplaceInitialSkill(0, 1);
    hero.ReplaceInitialSkill(1, 1620101);
    Keep();
    EXPECT_EQ(Draw(SetupInitializeViewModels(hero)), "MAX^ ");
}

TEST_F(HeroViewsTest, WhatAPassiveSkillGivesAndWhatIsAdded) {
    tables.Write("PBPassiveSkillConfig",
                 "PassiveSkillID,SkillBaseID,PassiveSkillAttributeID,PassiveSkillAttributeValue\n"
                 "1,10,201,0.05\n2,20,101,300\n");
    tables.Write(
        "PBPassiveSkillVariationConfig",
        "SkillVariationID,SkillBaseID,PassiveSkillAttributeValue,PassiveSkillAttributeValueMergeType\n"
        "7,10,0.2,3\n");
    HeroModel& hero = Hero();
    hero.VariatedPassiveSkills = {7};
    EXPECT_EQ(GetPassiveSkillValue(hero, *GetConfig<PBPassiveSkillConfig>(1)), "+5.0%(+1.0%)");
    EXPECT_EQ(GetPassiveSkillValue(hero, *GetConfig<PBPassiveSkillConfig>(2)), "+300");
    EXPECT_EQ(GetPassiveSkillValue(hero, *GetConfig<PBPassiveSkillConfig>(2), true), "+300(+0)");
}

TEST_F(HeroViewsTest, GearRisesByLevelsThenByAStar) {
    GearModel gear(11000003, "piece");
    EXPECT_FALSE(GetGearUpgradeOffer(gear).isStar);

    // At its highest level it needs a star, which the player's own level must allow.
    gear.GearLevel = player<GearUpgrades>().GetGearLevelLimit(gear.GearStarLevel);
    EXPECT_TRUE(GetGearUpgradeOffer(gear).isStar);
    EXPECT_FALSE(GetGearUpgradeOffer(gear).button.isAvailable);
    EXPECT_FALSE(GetGearUpgradeOffer(gear).button.isMax);
    gear.GearStarLevel = 6;
    gear.GearLevel = player<GearUpgrades>().GetGearLevelLimit(gear.GearStarLevel);
    EXPECT_TRUE(GetGearUpgradeOffer(gear).button.isMax);
}

TEST_F(HeroViewsTest, AWardrobeMarksWhatIsWornAndWhatIsHis) {
    using Part = HeroClothesPartsOrder;
    const auto draw = [&] {
        std::string text;
        for (const auto& skin : ListClothes(Hero(), Part::HELMET))
            text +=
                fmt::format("{}{}{} ", skin.IsUnknown ? "?" : "", skin.skinID % 10, skin.IsEquipt ? "*" : "");
        return text;
    };
    const std::vector<HeroClothesViewModel> hats = ListClothes(Hero(), Part::HELMET);
    ASSERT_EQ(hats.size(), 3u);
    EXPECT_EQ(draw(), "1* ?2 ?3 ");
    player<SkinWardrobe>().ObtainSkin({hats[1].skinID});
    EXPECT_EQ(draw(), "1* 2 ?3 ");
    DressHero(Hero().id, Part::HELMET, hats[1].skinID);
    EXPECT_EQ(draw(), "1 2* ?3 ");
    const std::string before = Describe(model());
    EXPECT_EQ(Describe(*ReadFile()), before) << "he finds it again";
}

}  // namespace
}  // namespace game
