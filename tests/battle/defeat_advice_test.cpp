/*
 * Checks what a player is advised to do after a defeat, and in which order. Each test brings the
 * account into some state, asks Find, changes one thing and asks again, so a piece of advice is
 * seen both to appear and to vanish. Changes to the level or to a hero have to be saved with Keep
 * or SaveHeroModel. Some tests look for their kind anywhere in the list, others only at its front,
 * where the most urgent advice stands.
 */
#include "battle/defeat_advice.h"

#include "battle/team/team_editors.h"
#include "levelmap/stage_progress.h"
#include "player/user_model.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "tests/heroes/heroes_fixture.h"
#include "tests/pets/pet_tables.h"

namespace game {
namespace {

using Kind = DefeatAdvice::Kind;
using DefeatAdviceTest = HeroesFixture;
using PetAdviceTest = PetFixture;

TEST_F(DefeatAdviceTest, HeHearsWhatHeCanDoNow) {
    SignIn();
    model().SetLevel(10);
    Keep();
    // Gear can be improved only if some is worn, so the hero puts on his first piece before the
    // advice is asked for.
    player<GearController>().WearGear(model().OwnedGears.front()->InstanceID, 1, Hero());
    const auto spendAll = [this] {
        for (const int32_t type : model().currencyProperty.types())
            player<Wallet>().SpendCurrency(type, Has(type), true);
    };
    const auto find = [] {
        std::vector<Kind> kinds;
        for (const auto& advice : player<DefeatAdvice>().Find()) kinds.push_back(advice.kind);
        return kinds;
    };
    // With an empty purse nothing can be paid for, and advice he can't follow isn't given.
    spendAll();
    EXPECT_EQ(find(), std::vector<Kind>());
    player<Wallet>().EarnCurrency(CurrencyType::COIN, PLENTY, true);
    EXPECT_EQ(find(), std::vector{Kind::Gear});
    GivePlenty();
    EXPECT_EQ(find(), (std::vector{Kind::Star, Kind::Level, Kind::Gear}));
    EXPECT_EQ(player<DefeatAdvice>().Find().front().heroId, Hero().id);
    Hero().Test_SetLevel(10);  // when his skill can rise, too
    player<HeroController>().SaveHeroModel(Hero());
    EXPECT_EQ(find(), (std::vector{Kind::Star, Kind::Level, Kind::Gear, Kind::Skill}));
    // The empty place takes over: Dress comes to the front and Gear disappears, since nothing is
    // left on him to improve.
    player<GearController>().TakeoffGear(1, Hero());
    EXPECT_EQ(find(), (std::vector{Kind::Dress, Kind::Star, Kind::Level, Kind::Skill}));
}

// Heroes stood at their limits for days, while their owner's energy piled up: nothing told him where the
// stones are.
TEST_F(DefeatAdviceTest, WhoeverStandsAtHisLimitIsLedToTheStonesForHisStar) {
    SignIn();
    model().SetLevel(10);
    Keep();
    // The stones are whatever currency the next star costs, so the test reads it from the rules
    // instead of fixing a number.
    const int32_t stone =
        player<HeroStars>().GetHeroStarLevelUpdateCurreny(Hero()).enabledCurrencyTypes().front();
    // Both stages are passed below, but only 10109 gives the stone, so it alone may be named.
    tables.Write("PBStageConfig",
                 fmt::format("StageID,StageShowOrder,StageGroupID,BattleTimeLimit,CurrencyIDs\n"
                             "10109,1-9,101,10,{}\n10110,1-10,101,10,4\n",
                             stone));
    for (const int32_t stage : {10109, 10110}) player<StageProgress>().SetPassStage(stage, 3, {1, 2, 3});
    const auto findStage = [] {
        for (const auto& advice : player<DefeatAdvice>().Find())
            if (advice.kind == Kind::Stones) return advice.stageId;
        return 0;
    };
    EXPECT_EQ(findStage(), 0) << "levels are left";
    // The level limit depends on his stars, so at this level only another star helps him on.
    Hero().Test_SetLevel(player<HeroController>().GetHerolevelLimit(Hero().stars()));
    player<HeroController>().SaveHeroModel(Hero());
    EXPECT_EQ(findStage(), 10109);
    GivePlenty();
    EXPECT_EQ(findStage(), 0) << "the stones are there";
}

// Newcomers had a fourth hero for days and fought with three.
TEST_F(DefeatAdviceTest, WhoeverStandsAsideMayJoin) {
    constexpr int32_t ARCHER = 11;
    SignIn();
    const auto isAdvised = [] {
        const auto advice = player<DefeatAdvice>().Find();
        return !advice.empty() && advice.front().kind == Kind::Join;
    };
    EXPECT_FALSE(isAdvised());
    player<HeroController>().ObtainHeroModel(ARCHER);
    // The rest of the test makes sense only if there is somebody to join, hence ASSERT.
    ASSERT_TRUE(isAdvised());
    player<TeamEditors>().LetJoin(Hero(ARCHER));
    EXPECT_FALSE(isAdvised());
    const auto& places = *model().heroFormation;
    // Places count from 0, so these are the fourth and the sixth.
    EXPECT_TRUE(places[3] == Hero(ARCHER).id || places[5] == Hero(ARCHER).id) << "archers stand behind";
}

// With the sixth star comes a new class, and with it the choice of a second skill.
TEST_F(DefeatAdviceTest, AnEmptyPlaceForASkillComesFirst) {
    SignIn();
    const auto isAdvised = [] {
        const auto advice = player<DefeatAdvice>().Find();
        return !advice.empty() && advice.front().kind == Kind::SecondSkill;
    };
    model().SetLevel(100);
    Keep();
    GivePlenty();
    // The loop below ends only if each new star is granted, so the level and the plentiful means
    // must be set before it.
    const int32_t newClass = Column(Hero().classConfig()->changeclassid()).Get(0);
    while (Hero().stars() < 5) player<HeroStars>().UpdateHeroStars(Hero().id);
    EXPECT_FALSE(isAdvised()) << "he has only one place";
    // The transfer, not the fifth star, opens the second place, and so the advice appears only
    // after it.
    player<HeroStars>().TransferHeroClass(Hero().id, newClass, HeroStars::HeroTransferActionType::FirstTime);
    EXPECT_TRUE(isAdvised());
    // Index 1 is the second place; once it is filled and saved, the advice goes away.
    Hero().ReplaceInitialSkill(1, Column(Hero().classConfig()->secondactiveskillid()).Get(0));
    player<HeroController>().SaveHeroModel(Hero());
    EXPECT_FALSE(isAdvised());
}

TEST_F(PetAdviceTest, AfterADefeatPetsAreAdvisedOnceTheyAreExplained) {
    tables.Write("PBStageConfig", "StageID,StageShowOrder\n10310,3-10\n");
    // The pet and the coins are there from the start, so passing stage 10310 is the one thing that
    // makes the difference.
    Pet(3001);
    player<Wallet>().EarnCurrency(CurrencyType::COIN, 1000, true);
    const auto isAdvised = [] {
        return std::ranges::count(player<DefeatAdvice>().Find(), Kind::Pets, &DefeatAdvice::Advice::kind) > 0;
    };
    EXPECT_FALSE(isAdvised());
    player<StageProgress>().SetPassStage(10310, 1, {});
    EXPECT_TRUE(isAdvised());
}

}  // namespace
}  // namespace game
