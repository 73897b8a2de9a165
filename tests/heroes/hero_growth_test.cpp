#include "battle/team/attribute_tables.h"
#include "heroes/passive_skills.h"
#include "player/flag_model.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/heroes_records.pb.h"
#include "skins/skin_wardrobe.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "talents/talents.h"
#include "tests/heard.h"
#include "tests/heroes/heroes_fixture.h"
#include "tests/scripted_dice.h"

namespace game {
namespace {

using namespace Torvane::Game;
using ActionType = HeroStars::HeroTransferActionType;
using Part = HeroClothesPartsOrder;

class HeroGrowthTest : public HeroesFixture {
  protected:
    // The power that the formulas give from rows and tables alone.
    static double ExpectedPower(const HeroModel& hero) {
        AttributeTable gear;
        for (int32_t place = 1; place <= GearBar::MAX_GEARBAR_SLOT; ++place)
            if (hero.Gears[place]) gear.Add(hero.Gears[place]->GetGearAttributeIdsAndValues());
        AttributeTable passive;
        for (const int32_t id : hero.PassiveSkills)
            if (const auto* skill = GetConfig<PBPassiveSkillConfig>(id))
                passive[skill->passiveskillattributeid()] += skill->passiveskillattributevalue();
        const AttributeTable properties = AttributeTables::GetHeroPropertyAttribute(
            *hero.classConfig(), hero.stars(), hero.level, {.gear = &gear, .passive = &passive});
        return AttributeTables::GetPowerOfProperties(*hero.classConfig(), properties);
    }
    void ExpectSound(const HeroModel& hero, const char* when) {
        EXPECT_NEAR(hero.Power(), ExpectedPower(hero), 1e-6 * hero.Power()) << when;
        EXPECT_GE(hero.AuthPower(), hero.Power()) << when;
        EXPECT_EQ(Describe(*ReadFile()), Describe(model())) << when;
    }
    void LevelUpToTheLimit(HeroModel& hero) {
        while (player<HeroController>().IsHeroCanUpdateLevel(hero))
            ASSERT_TRUE(player<HeroController>().UpgradeHeroLevel(hero, false)) << hero.level;
        EXPECT_FALSE(player<HeroController>().UpgradeHeroLevel(hero, false));
    }
};

TEST_F(HeroGrowthTest, ANewPlayersHeroGrowsToTheTop) {
    SignIn();
    GivePlenty();
    model().SetLevel(120);
    HeroModel& hero = Hero();
    ASSERT_EQ(hero.level, 1);
    ExpectSound(hero, "at first");
    const std::string weapon = model().OwnedGears.front()->InstanceID;
    player<GearController>().AutoSetupGears(hero);
    EXPECT_EQ(hero.Gears[1]->InstanceID, weapon);
    ExpectSound(hero, "dressed");

    while (hero.stars() < HeroStars::GetHeroStarlevelLimit()) {
        LevelUpToTheLimit(hero);
        ExpectSound(hero, "at its limit");
        const int32_t stars = hero.stars();
        const bool changesClass = GetConfig<PBHeroStarLevelCoefficientConfig>(stars)->changeclass() == 1;
        if (changesClass)
            player<HeroStars>().TransferHeroClass(hero.id, 163, ActionType::FirstTime);
        else
            player<HeroStars>().UpdateHeroStars(hero.id);
        ASSERT_EQ(hero.stars(), stars + 1);
        ExpectSound(hero, "with another star");
    }
    EXPECT_EQ(hero.classId, 163);
    EXPECT_TRUE(hero.IsWearSkin(163101));
    EXPECT_FALSE(hero.IsWearSkin(161101));
    EXPECT_TRUE(player<SkinWardrobe>().IsOwnedSkin(163301));
    EXPECT_EQ(hero.InitialSkillUnlockCount(), 2);
    LevelUpToTheLimit(hero);
    EXPECT_EQ(hero.level, 120);
    EXPECT_EQ(dialogs.tips.back(), "levelup.tips.hero.max");
    player<HeroStars>().UpdateHeroStars(hero.id);
    EXPECT_EQ(hero.stars(), 8);
}

TEST_F(HeroGrowthTest, NeitherAStarNorAClassMakesAnybodyWeaker) {
    SignIn();
    GivePlenty();
    model().SetLevel(120);
    for (const auto& config : GetAllConfigs<PBHeroConfig>()) {
        SCOPED_TRACE(config.heroid());
        HeroModel& hero = *player<HeroController>().ObtainHeroModel(config.heroid());
        double power = hero.Power();
        const auto expectStronger = [&](const char* by) {
            EXPECT_GT(hero.Power(), std::exchange(power, hero.Power())) << by << ", stars " << hero.stars();
        };
        while (hero.stars() < HeroStars::GetHeroStarlevelLimit()) {
            if (GetConfig<PBHeroStarLevelCoefficientConfig>(hero.stars())->changeclass() == 1) {
                const Column classes(hero.classConfig()->changeclassid());
                player<HeroStars>().TransferHeroClass(hero.id, classes.At(0).value(), ActionType::FirstTime);
                const double first = hero.Power();
                player<HeroStars>().TransferHeroClass(hero.id, classes.At(1).value(), ActionType::CostGem);
                EXPECT_GT(hero.Power(), power) << "the second class, too";
                EXPECT_NEAR(hero.Power(), first, first * 0.1) << "neither class is the better one";
                power = hero.Power();
            } else {
                player<HeroStars>().UpdateHeroStars(hero.id);
                expectStronger("a star");
            }
            hero.Test_SetLevel(player<HeroController>().GetHerolevelLimit(hero.stars()));
            expectStronger("levels");
        }
    }
    Keep();  // levels that nobody paid for
}

TEST_F(HeroGrowthTest, ARefusedStarLeavesEverythingAsItWas) {
    SignIn();
    GivePlenty();
    model().SetLevel(120);
    HeroModel& hero = Hero();
    hero.Test_SetStar(4);
    Keep();
    server.Refuse();
    const std::string before = Describe(model());
    player<HeroStars>().UpdateHeroStars(hero.id);
    player<HeroStars>().TransferHeroClass(hero.id, 162, ActionType::Free);
    EXPECT_EQ(server.calls, (std::vector<std::string>{"hero/evolve", "hero/evolve"}));
    EXPECT_EQ(Describe(model()), before);

    // The server agrees, but meanwhile the player has spent what the star costs.
    server.Allow();
    server.holdsAnswers = true;
    player<HeroStars>().TransferHeroClass(hero.id, 162, ActionType::Free);
    player<Wallet>().SpendCurrency(CurrencyType::FitStone, Has(CurrencyType::FitStone), true);
    const std::string poorer = Describe(model());
    server.Answer();
    EXPECT_EQ(Describe(model()), poorer);
}

TEST_F(HeroGrowthTest, TwoAnswersBringOneStar) {
    SignIn();
    GivePlenty();
    model().SetLevel(120);
    HeroModel& hero = Hero();
    hero.Test_SetStar(3);
    Keep();
    server.holdsAnswers = true;
    player<HeroStars>().UpdateHeroStars(hero.id);
    player<HeroStars>().UpdateHeroStars(hero.id);
    server.Answer();
    EXPECT_EQ(hero.stars(), 5) << "the sixth star asks for a class first";
}

TEST_F(HeroGrowthTest, AStarNeedsThePlayersLevel) {
    SignIn();
    GivePlenty();
    HeroModel& hero = Hero();
    EXPECT_EQ(player<HeroStars>().GetStarLevelUpgradeNeed(1), 3);
    model().SetLevel(2);
    player<HeroStars>().UpdateHeroStars(hero.id);
    EXPECT_EQ(hero.stars(), 1);
    model().SetLevel(3);
    Keep();
    Heard heard{MessageType::Model_Hero_Starup_Success};
    player<HeroStars>().UpdateHeroStars(hero.id);
    EXPECT_EQ(hero.stars(), 2);
    EXPECT_EQ(heard.Count(MessageType::Model_Hero_Starup_Success), 1);
    EXPECT_EQ(Has(CurrencyType::FitStone), PLENTY - 10);
    EXPECT_TRUE(player<HeroStars>().IsReachMaxStarLevelInCurrentVersion(8));
    EXPECT_FALSE(player<HeroStars>().IsReachMaxStarLevelInCurrentVersion(7));
}

// Both raise what a hero can reach at a level of the player, and add up.
TEST_F(HeroGrowthTest, BookAndTalentsLetHeroesRiseSooner) {
    tables.Write("PBTechnologyConfig",
                 "TechnologyID,TechnologyTypeID,TechnologyMaxLevel,TechnologyParameterB\n1,3,1,1\n2,4,1,3\n");
    SignIn();
    const HeroStars& stars = player<HeroStars>();
    const HeroController& heroes = player<HeroController>();
    const int32_t need1 = stars.GetStarLevelUpgradeNeed(1), need3 = stars.GetStarLevelUpgradeNeed(3),
                  need4 = stars.GetStarLevelUpgradeNeed(4), limit = heroes.GetHerolevelLimit(4);
    ASSERT_LT(need3, need4);
    ASSERT_LT(need4, stars.GetStarLevelUpgradeNeed(5));
    for (const int32_t talent : {1, 2}) player<Talents>().EarnTech(talent, 1);
    EXPECT_EQ(stars.GetStarLevelUpgradeNeed(5), need4);
    EXPECT_EQ(heroes.GetHerolevelLimit(4), limit + 3);
    tables.Write("PBCollectionConfig", "CollectionID,CollectionType,PrivilegeIDs,BookPoint\n101,1,1|2,0\n");
    tables.Write("PBPrivilegeConfig", "PrivilegeID,PrivilegeTypeID,PrivilegeParameterA\n1,11,1\n2,12,5\n");
    EXPECT_EQ(stars.GetStarLevelUpgradeNeed(5), need3);
    EXPECT_EQ(heroes.GetHerolevelLimit(4), limit + 3 + 5);
    EXPECT_EQ(stars.GetStarLevelUpgradeNeed(1), need1) << "no star comes sooner than the first one";
}

TEST_F(HeroGrowthTest, WhatHeGrowsIntoOpensAndHeKeepsWhatHeKnows) {
    SignIn();
    GivePlenty();
    model().SetLevel(120);
    HeroModel& hero = Hero();
    // Whether a place for gear has opened, and the red dot tells of it.
    const auto hasNewPlace = [&](int32_t place) {
        BitValue64& badges = model().flagModel.badge;
        const bool isTold = badges.IsSet(BadgeID::HomeButton_Equipment_Bar_NEW);
        badges.Clear(BadgeID::HomeButton_Equipment_Bar_NEW);
        EXPECT_EQ(isTold, hero.Gears.CheckLocationUnlock(place)) << place;
        return isTold;
    };
    while (hero.level < 4) player<HeroController>().UpgradeHeroLevel(hero, false);
    EXPECT_FALSE(hasNewPlace(2));
    player<HeroController>().UpgradeHeroLevel(hero, false);
    EXPECT_TRUE(hasNewPlace(2)) << "with level 5";

    hero.Test_SetLevel(25);
    hero.UpdateHoerModelCache();
    EXPECT_FALSE(hasNewPlace(5));
    player<HeroStars>().TransferHeroClass(hero.id, 162, ActionType::Free);
    EXPECT_EQ(hero.classId, 161) << "this star brings no class";
    const ScriptedDice dice(device, {1, 1});
    player<HeroStars>().UpdateHeroStars(hero.id);
    EXPECT_TRUE(hasNewPlace(5)) << "with the second star";
    const int32_t learned = hero.GetPassiveSkill(0);
    EXPECT_GT(learned, 0);
    player<HeroStars>().UpdateHeroStars(hero.id);
    EXPECT_EQ(hero.GetPassiveSkill(0), learned);
    EXPECT_GT(hero.GetPassiveSkill(1), 0);
    Keep();
}

TEST_F(HeroGrowthTest, GemsBuyTheOtherClass) {
    SignIn();
    HeroModel& hero = Hero();
    hero.Test_SetStar(5);
    hero.TransferClass(162);
    hero.ReplaceInitialSkill(1, 1620101);
    const Heard heard{MessageType::Model_Hero_Transfer_Success, MessageType::Model_Hero_Transfer_Failed};
    const auto change = [&](int32_t classId) {
        player<HeroStars>().TransferHeroClass(hero.id, classId, ActionType::CostGem);
    };
    player<Wallet>().EarnCurrency(CurrencyType::GEM, 1499 - Has(CurrencyType::GEM), true);
    change(163);
    EXPECT_EQ(hero.classId, 162);
    player<Wallet>().EarnCurrency(CurrencyType::GEM, 1, true);
    change(182);  // a mage's class
    EXPECT_EQ(heard.Count(MessageType::Model_Hero_Transfer_Failed), 2);
    change(163);
    EXPECT_EQ(heard.Count(MessageType::Model_Hero_Transfer_Success), 1);
    EXPECT_EQ(hero.classId, 163);
    EXPECT_EQ(hero.GetInitialSkill(1), InitialSkillBar::EMPTY);
    EXPECT_EQ(Has(CurrencyType::GEM), 0);
    player<Wallet>().EarnCurrency(CurrencyType::GEM, 1500, true);
    change(163);
    EXPECT_EQ(Has(CurrencyType::GEM), 1500) << "he has that class already";
    EXPECT_EQ(Describe(*ReadFile()), Describe(model()));
}

TEST_F(HeroGrowthTest, EachStoneOfAStarHasItsOwnAmount) {
    tables.Write("PBHeroStarLevelCoefficientConfig",
                 "HeroStarLevel,HeroUpStarCurrencyNum\n1,5|0|7\n2,5|3|9\n");
    tables.Write("PBClassConfig", "ClassID,ClassTypeID,ClassUpStarCurrencyIDs\n161,6,31|32|33\n");
    SignIn();
    HeroModel& hero = *player<HeroController>().GetHeroModelByConfigID(FIRST_HERO);
    const auto price = [&](int32_t stars) {
        hero.Test_SetStar(stars - hero.originStarLevel());
        Keep();
        const CurrencyPriceModel asked = player<HeroStars>().GetHeroStarLevelUpdateCurreny(hero);
        return std::vector<double>{asked[31], asked[32], asked[33]};
    };
    EXPECT_THAT(price(1), testing::ElementsAre(5, 0, 7));
    EXPECT_THAT(price(2), testing::ElementsAre(5, 3, 9));
}

TEST_F(HeroGrowthTest, HeroesJoinOnce) {
    SignIn();
    const Heard heard{MessageType::Model_Hero_ObtainNewHero, MessageType::Book_Hero_Quest_Update};
    HeroController& heroes = player<HeroController>();
    HeroModel* mage = heroes.ObtainHeroModel(16);
    EXPECT_EQ(heroes.ObtainHeroModel(16), mage);
    EXPECT_FALSE(heroes.ObtainHeroModel(999));
    EXPECT_EQ(heard.Count(MessageType::Model_Hero_ObtainNewHero), 1);
    EXPECT_TRUE(mage->IsNew);
    EXPECT_EQ(mage->PassiveSkillsUnlockCount(), 1);
    EXPECT_TRUE(player<SkinWardrobe>().IsOwnedSkin(181301));
    EXPECT_EQ(Describe(*ReadFile()), Describe(model()));

    EXPECT_EQ(heroes.GetHeroCountByClass(0), 2);
    EXPECT_EQ(heroes.GetHeroCountByClass(4), 1);
    EXPECT_EQ(heroes.GetHeroCountByClass(-1), 0);
    EXPECT_EQ(heroes.GetHeroCountByStar(2), 1);
    // The higher level comes first, then the stars.
    EXPECT_EQ(heroes.SortedHeros().front().get(), mage);
    Hero().Test_SetLevel(2);
    Keep();
    heroes.RefreshSortedHeros();
    EXPECT_EQ(heroes.SortedHeros().front().get(), &Hero());
}

TEST_F(HeroGrowthTest, ALevelCostsEnergyOrSaysWhyNot) {
    SignIn();
    HeroController& heroes = player<HeroController>();
    HeroModel& hero = Hero();
    player<Wallet>().SpendCurrency(CurrencyType::ENERGY, Has(CurrencyType::ENERGY) - 15, true);
    EXPECT_TRUE(heroes.IsAfforedUpdateHeroLevel(5, 5));
    EXPECT_FALSE(heroes.IsAfforedUpdateHeroLevel(1, 3));  // 6 and 10
    ASSERT_TRUE(heroes.UpgradeHeroLevel(hero, true));
    EXPECT_EQ(Has(CurrencyType::ENERGY), 9);
    const std::string before = Describe(model());
    EXPECT_FALSE(heroes.UpgradeHeroLevel(hero, true));
    EXPECT_EQ(dialogs.tips, (std::vector<std::string>{"rpg.common.error.energy"}));
    player<Wallet>().EarnCurrency(CurrencyType::ENERGY, 1, true);
    ASSERT_TRUE(heroes.UpgradeHeroLevel(hero, true));
    EXPECT_EQ(Has(CurrencyType::ENERGY), 0);
    hero.Test_SetLevel(20);
    Keep();
    EXPECT_FALSE(heroes.UpgradeHeroLevel(hero, true));
    EXPECT_EQ(dialogs.tips.back(), "levelup.tips.hero.insufficient");
}

class HeroSkillsTest : public HeroGrowthTest {
  protected:
    void SetUp() override {
        SignIn();
        GivePlenty();
        Hero().Test_SetStar(4);
        Hero().Test_SetLevel(60);
        Hero().PassiveSkills = {100101, 0, 0, 0, 0};
    }
    HeroSkills& skills() { return player<HeroSkills>(); }
};

TEST_F(HeroSkillsTest, RiseAlongTheirChain) {
    HeroModel& hero = Hero();
    const double power = hero.Power();
    skills().UpdateSkill(hero.id, 0, false);
    EXPECT_EQ(hero.GetInitialSkill(0), 1610102);
    EXPECT_EQ(Has(CurrencyType::COIN), PLENTY - 500);
    skills().UpdateSkill(hero.id, 0, true);
    EXPECT_EQ(hero.GetPassiveSkill(0), 100102);
    EXPECT_EQ(Has(CurrencyType::COIN), PLENTY - 800);
    EXPECT_GT(hero.Power(), power);
    EXPECT_EQ(Describe(*ReadFile()), Describe(model()));
    // A skill at its highest level: nothing happens, and nobody hears of it.
    const Heard heard{MessageType::Model_Hero_Skillup_Success, MessageType::Model_Hero_Skillup_Failed};
    hero.ReplacePassiveSkill(0, 100110, true);
    Keep();
    skills().UpdateSkill(hero.id, 0, true);
    EXPECT_EQ(Has(CurrencyType::COIN), PLENTY - 800);
    EXPECT_EQ(heard.Count(MessageType::Model_Hero_Skillup_Success), 0);
}

// Active skills ask for what the next level needs, passive ones for what their own does.
TEST_F(HeroSkillsTest, AreLearnedFromTheVeryLevelAndStarsThatTheyNeed) {
    const struct {
        bool isPassive;
        int32_t skill, level, stars;
        bool isLearned;
    } CASES[] = {{false, 1610103, 30, 2, true},
                 {false, 1610103, 29, 2, false},
                 {false, 1610103, 30, 1, false},
                 {true, 100103, 20, 1, true},
                 {true, 100103, 19, 8, false}};
    HeroModel& hero = Hero();
    for (const auto& [isPassive, skill, level, stars, isLearned] : CASES) {
        SCOPED_TRACE(fmt::format("{} at level {} with {} stars", skill, level, stars));
        hero.Test_SetStar(stars - hero.originStarLevel());
        hero.Test_SetLevel(level);
        isPassive ? hero.ReplacePassiveSkill(0, skill, true) : hero.ReplaceInitialSkill(0, skill);
        Keep();
        if (!isPassive) EXPECT_EQ(skills().CanRaiseFirst(hero), isLearned);
        skills().UpdateSkill(hero.id, 0, isPassive);
        EXPECT_EQ(isPassive ? hero.GetPassiveSkill(0) : hero.GetInitialSkill(0), skill + isLearned);
    }
}

TEST_F(HeroSkillsTest, EachLevelIsPaidOnceHoweverOftenItIsAskedFor) {
    server.holdsAnswers = true;
    for (int i = 0; i < 3; ++i)
        for (const bool isPassive : {false, true}) skills().UpdateSkill(Hero().id, 0, isPassive);
    server.Answer();
    EXPECT_EQ(Hero().GetInitialSkill(0), 1610102);
    EXPECT_EQ(Hero().GetPassiveSkill(0), 100102);
    EXPECT_EQ(Has(CurrencyType::COIN), PLENTY - 800);
}

TEST_F(HeroSkillsTest, TellWhatIsMissing) {
    const Heard heard{MessageType::Model_Hero_Skillup_Failed};
    HeroModel& hero = Hero();
    for (const int32_t slot : {-1, 2}) skills().UpdateSkill(hero.id, slot, false);
    skills().UpdateSkill(hero.id, PassiveSkillRules::GetMaxPassiveSkillCount(), true);
    EXPECT_EQ(heard.Count(MessageType::Model_Hero_Skillup_Failed), 3);
    EXPECT_TRUE(server.calls.empty());

    hero.ReplaceInitialSkill(0, 1610107);  // the next one needs level 75 and 6 stars
    player<Wallet>().SpendCurrency(CurrencyType::COIN, PLENTY, true);
    skills().UpdateSkill(hero.id, 0, false);
    EXPECT_EQ(dialogs.tips.size(), 3u);
    hero.Test_SetLevel(1);
    Keep();
    skills().UpdateSkill(hero.id, 0, true);
    EXPECT_EQ(dialogs.tips.back(), "rpg.common.error.needlevel");
    EXPECT_EQ(dialogs.tips.size(), 4u);
    EXPECT_EQ(hero.GetPassiveSkill(0), 100101);
}

TEST_F(HeroSkillsTest, ASwapGivesBackAndNeverEmptiesAPlace) {
    HeroModel& hero = Hero();
    skills().ReplaceSkill(hero.id, 0, 0);
    EXPECT_EQ(hero.GetPassiveSkill(0), 100101);
    for (int answers = 0; answers < 2; ++answers) skills().ReplaceSkill(hero.id, 0, 100301);
    EXPECT_EQ(hero.GetPassiveSkill(0), 100301);
    EXPECT_EQ(Has(CurrencyType::COIN), PLENTY + 200);
    EXPECT_EQ(Describe(*ReadFile()), Describe(model()));
}

TEST_F(HeroGrowthTest, OthersSeeTheSameHero) {
    SignIn();
    HeroModel& hero = Hero();
    hero.Test_SetLevel(12);
    player<GearController>().AutoSetupGears(hero);
    const PBHeroPublicDataModel data = hero.GenerateTournamentData(2);
    EXPECT_EQ(data.position(), "2");
    const auto seen = HeroModel::FromPublicData(data);
    ASSERT_TRUE(seen);
    EXPECT_EQ(seen->Power(), hero.Power());
    EXPECT_EQ(seen->Gears[1]->InstanceID, hero.Gears[1]->InstanceID);

    PBHeroPublicDataModel unknown = data, damaged = data, bare = data;
    unknown.set_heroid(999);
    damaged.set_hero_gears("\x0a\x06\x01\x01");
    bare.clear_hero_uuid();
    bare.clear_clothes_map();
    bare.clear_initial_skill();
    bare.set_passive_skill("1,2,3,4,5,6,7,8,9");
    EXPECT_FALSE(HeroModel::FromPublicData(unknown));
    EXPECT_FALSE(HeroModel::FromPublicData(damaged));
    const auto defaults = HeroModel::FromPublicData(bare);
    EXPECT_EQ(defaults->id.size(), 36u);
    EXPECT_TRUE(defaults->IsWearSkin(161101));
    EXPECT_EQ(defaults->GetInitialSkill(0), 1610101);
    EXPECT_EQ(defaults->PassiveSkillsCount(), PassiveSkillRules::GetMaxPassiveSkillCount());
}

}  // namespace
}  // namespace game
