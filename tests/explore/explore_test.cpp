#include "app/badge_rule.h"
#include "proto/explore_config.pb.h"
#include "proto/explore_records.pb.h"
#include "tests/explore/explore_fixture.h"
#include "tests/run_and_kill.h"
#include "tests/scripted_dice.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class ExploreTest : public ExploreFixture {};

TEST_F(ExploreTest, AreasOpenInOrderEachWithOneJourney) {
    {
        const ScriptedDice dice(device, {0.25});  // of 40: just the last grain of the first one
        EXPECT_TRUE(journeys().UnlockExploreArea());
    }
    EXPECT_EQ(journeys().FindExploreTaskInArea(1)->exploreId, 101);
    EXPECT_EQ(Has(CurrencyType::ACTION_POINT), 20);
    EXPECT_FALSE(journeys().UnlockExploreArea()) << "its stage isn't won";
    model().passedStages.push_back(std::make_shared<StageModel>(DBStageModel{21010, 3}));
    EXPECT_TRUE(journeys().UnlockExploreArea());
    EXPECT_FALSE(journeys().UnlockExploreArea()) << "there is no other";
    EXPECT_EQ(Has(CurrencyType::ACTION_POINT), 50) << "more than the limit";
    SignIn();
    EXPECT_EQ(model().newestExploreAreaId, 2);
    EXPECT_EQ(model().apLimit, 30);
    EXPECT_THAT(model().ExploreTaskModels, SizeIs(2));
}

TEST_F(ExploreTest, HeroesComeBackWithWhatTheyFoundOnce) {
    ASSERT_TRUE(journeys().UnlockExploreArea());
    Journey(101);
    EXPECT_TRUE(teams().SendTeam(101, Team({14, 15, 16})));
    EXPECT_NEAR(journeys().GetExploreTaskModel(101)->GetSecondsLeft(), 3600, 1);
    EXPECT_EQ(Has(CurrencyType::ACTION_POINT), 15);
    EXPECT_THAT(teams().GetUsedHeroConfigIdList(), ElementsAre(14, 15, 16));
    EXPECT_FALSE(teams().SendTeam(101, Team({11}))) << "it is under way";
    ExploreController::Finds finds;
    const auto claim = [&] {
        journeys().ClaimExploreRewards(
            101, [&](const auto& found) { finds.insert(finds.end(), found.begin(), found.end()); });
    };
    claim();
    EXPECT_THAT(finds, IsEmpty());

    SignIn();
    EXPECT_FALSE(journeys().TaskBadge());
    Play(3601);
    EXPECT_TRUE(BadgeRule::IsShown(BadgeType::Event_Adventure));
    server.holdsAnswers = true;
    claim();
    claim();
    server.Answer();
    ASSERT_THAT(finds, SizeIs(2));
    EXPECT_EQ(finds[0].id, CurrencyType::ADVENTURE);
    EXPECT_EQ(finds[0].count, 47);
    EXPECT_EQ(Has(CurrencyType::ADVENTURE), 47) << "also after a second tap";
    EXPECT_EQ(Has(CurrencyType::ORDINARY_TECH), 2);
    EXPECT_FALSE(journeys().TaskBadge());
    EXPECT_THAT(model().ExploreTaskModels, SizeIs(1));
    EXPECT_TRUE(model().ExploreTaskModels[0]->IsWaiting());
    EXPECT_THAT(teams().GetUsedHeroConfigIdList(), IsEmpty());
}

TEST_F(ExploreTest, NobodyIsAwayForLongerThanHisJourneyTakes) {
    ASSERT_TRUE(journeys().UnlockExploreArea());
    Journey(101);
    device.Advance(40 * 86'400.0);  // the clock stands ahead
    EXPECT_TRUE(teams().SendTeam(101, Team({14, 15, 16})));
    device.Advance(-40 * 86'400.0);
    const ExploreTaskModel fromBackup(journeys().GetExploreTaskModel(101)->ConvertToProtoBuffer());
    EXPECT_NEAR(fromBackup.GetSecondsLeft(), 3600, 1);
    SignIn();
    EXPECT_NEAR(journeys().GetExploreTaskModel(101)->GetSecondsLeft(), 3600, 1);
}

TEST_F(ExploreTest, EachConditionThatIsMetPaysMore) {
    using Amounts = std::map<int32_t, double>;
    const auto pay = [](int32_t exploreId, int32_t level) {
        Amounts amounts;
        for (const auto& [currency, amount] : ExploreTaskModel(1, exploreId).GetRewards(level).currencies)
            amounts[currency] = double(amount);
        return amounts;
    };
    EXPECT_EQ(pay(101, 1), (Amounts{{CurrencyType::ADVENTURE, 30}}));
    EXPECT_EQ(pay(101, 2), (Amounts{{CurrencyType::ADVENTURE, 40}}));
    EXPECT_EQ(pay(101, 3), (Amounts{{CurrencyType::ADVENTURE, 47}, {CurrencyType::ORDINARY_TECH, 2}}));
    EXPECT_EQ(pay(102, 3), (Amounts{{CurrencyType::ADVENTURE, 8}})) << "it asks for nothing more";
}

TEST_F(ExploreTest, ATeamIsPaidForWhatItMeets) {
    const auto level = [](int32_t exploreId, std::initializer_list<int32_t> team) {
        ExploreTeams::Heroes heroes;
        for (const int32_t hero : team)
            heroes.push_back(player<HeroController>().GetHeroModelByConfigID(hero));
        return ExploreTeams::GetRewardLevel(heroes, ExploreTaskModel(1, exploreId));
    };
    EXPECT_EQ(level(101, {14, 15}), 0) << "90 levels of 100";
    EXPECT_EQ(level(101, {12, 13, 15}), 1);
    EXPECT_EQ(level(101, {11, 14, 15}), 2);
    EXPECT_EQ(level(101, {11, 13, 16}), 2) << "the second condition alone";
    EXPECT_EQ(level(101, {14, 16}), 3);
    EXPECT_EQ(level(103, {14, 15}), 2) << "it has but one";
}

TEST_F(ExploreTest, ARecallReturnsThePointsOnce) {
    ASSERT_TRUE(journeys().UnlockExploreArea());
    Journey(101);
    ASSERT_TRUE(teams().SendTeam(101, Team({15, 16})));
    journeys().RecallExploreTeam(101);
    journeys().RecallExploreTeam(101);
    EXPECT_EQ(Has(CurrencyType::ACTION_POINT), 20);
    ASSERT_TRUE(teams().SendTeam(101, Team({15, 16})));
    device.Advance(3600);
    journeys().RecallExploreTeam(101);
    EXPECT_TRUE(model().ExploreTaskModels[0]->IsCompleted()) << "who is back can't be called back";
}

TEST_F(ExploreTest, WhoDoesntFitStaysAtHomeAndCostsNothing) {
    ASSERT_TRUE(journeys().UnlockExploreArea());
    Journey(101);
    EXPECT_FALSE(teams().SendTeam(101, Team({11, 12})));
    EXPECT_FALSE(teams().SendTeam(101, Team({16, 16, 16}))) << "a hero counts once";
    EXPECT_FALSE(teams().SendTeam(102, Team({16}))) << "another journey stands there";
    EXPECT_THAT(dialogs.tips, SizeIs(2));
    player<Wallet>().SpendCurrency(CurrencyType::ACTION_POINT, 16, true);
    EXPECT_FALSE(teams().SendTeam(101, Team({15, 16})));
    EXPECT_EQ(Has(CurrencyType::ACTION_POINT), 4);
}

TEST_F(ExploreTest, WaitingJourneysGiveWayForGemsThriceADay) {
    ASSERT_TRUE(journeys().UnlockExploreArea());
    Journey(101);
    int32_t finished = 0;
    const auto refresh = [&] { journeys().RefreshExploreTaskManual([&] { ++finished; }); };
    for (int i = 0; i < 4; ++i) refresh();
    EXPECT_EQ(finished, 3);
    EXPECT_EQ(Has(CurrencyType::GEM) % 50, 0);
    EXPECT_EQ(model().exploreRefreshCount, 3);
    const int64_t gems = Has(CurrencyType::GEM);
    device.Advance(24 * 3600);
    SignIn();
    const int32_t waiting = model().ExploreTaskModels[0]->exploreId;
    ASSERT_TRUE(teams().SendTeam(waiting, Team({15, 16})));
    server.calls.clear();
    dialogs.tips.clear();
    refresh();
    EXPECT_THAT(server.calls, IsEmpty()) << "none waits";
    EXPECT_THAT(dialogs.tips, SizeIs(1)) << "he is told so";
    EXPECT_EQ(Has(CurrencyType::GEM), gems);
}

TEST_F(ExploreTest, NewJourneysLeaveThoseWhoAreAwayAlone) {
    ASSERT_TRUE(journeys().UnlockExploreArea());
    model().passedStages.push_back(std::make_shared<StageModel>(DBStageModel{21010, 3}));
    Keep();
    ASSERT_TRUE(journeys().UnlockExploreArea());
    const int32_t away = journeys().FindExploreTaskInArea(1)->exploreId;
    ASSERT_TRUE(teams().SendTeam(away, Team({14, 15, 16})));
    const auto waiting = journeys().FindExploreTaskInArea(2);
    for (const bool isBack : {false, true}) {
        journeys().RefreshExploreTask();
        EXPECT_NE(journeys().FindExploreTaskInArea(2), waiting);
        ASSERT_TRUE(journeys().GetExploreTaskModel(away));
        EXPECT_EQ(journeys().GetExploreTaskModel(away)->IsCompleted(), isBack);
        device.Advance(3600);
    }
}

TEST_F(ExploreTest, ActionPointsComeBackUpToTheirLimitAndCanBeBought) {
    ASSERT_TRUE(journeys().UnlockExploreArea());
    ActionPoints& points = player<ActionPoints>();
    int32_t bought = 0;
    const auto buy = [&] { points.Buy([&] { ++bought; }); };
    buy();
    EXPECT_EQ(bought, 0) << "he has enough";
    player<Wallet>().SpendCurrency(CurrencyType::ACTION_POINT, 3, true);
    Play(5 * 600 + 60);
    EXPECT_EQ(Has(CurrencyType::ACTION_POINT), 20);
    player<Wallet>().SpendCurrency(CurrencyType::ACTION_POINT, 13, true);
    const int64_t gems = Has(CurrencyType::GEM);
    buy();
    EXPECT_EQ(Has(CurrencyType::ACTION_POINT), 19);
    EXPECT_EQ(Has(CurrencyType::GEM), gems - 20);
    EXPECT_EQ(points.GetPurchasePrice(), 60);
    dialogs.saysYes = true;
    buy();
    EXPECT_EQ(Has(CurrencyType::ACTION_POINT), 31) << "beyond the limit";
    player<Wallet>().SpendCurrency(CurrencyType::ACTION_POINT, 20, true);
    buy();
    EXPECT_EQ(bought, 2) << "no more today";
}

TEST_F(ExploreTest, AJourneyThatTheTablesForgotIsDrawnAnew) {
    ASSERT_TRUE(journeys().UnlockExploreArea());
    Journey(999);
    ASSERT_TRUE(SaveDB(model()));
    SignIn();
    ASSERT_THAT(model().ExploreTaskModels, SizeIs(1));
    EXPECT_NE(model().ExploreTaskModels[0]->exploreId, 999);
}

// A newer version of the game has opened more for him. Here he is at the end of the last one that it knows.
TEST_F(ExploreTest, AreasThatTheTablesDontKnowStayOpen) {
    constexpr int32_t MANY = std::numeric_limits<int32_t>::max();
    model().newestExploreAreaId = MANY;
    Keep();
    SignIn();
    EXPECT_EQ(model().newestExploreAreaId, MANY);
    EXPECT_EQ(model().ExploreTaskModels.size(), 2u);
    ASSERT_TRUE(journeys().GetNewestArea());
    EXPECT_EQ(journeys().GetNewestArea()->costlimit(), 30);
    EXPECT_EQ(player<ActionPoints>().GetActionPointRecoverTime(), 300);
    EXPECT_FALSE(journeys().UnlockExploreArea());
    Keep();
}

// Hours during which he had them all are over, whatever happens next.
TEST_F(ExploreTest, AfterACrashNoPointComesBackTwice) {
    ASSERT_TRUE(journeys().UnlockExploreArea());
    Play(3 * 3600);
    player<Wallet>().SpendCurrency(CurrencyType::ACTION_POINT, 10, true);
    SignIn();
    EXPECT_EQ(Has(CurrencyType::ACTION_POINT), 10);
}

// The weakest who will do, and as many requirements as they can meet.
TEST_F(ExploreTest, TheAutomaticTeamKeepsStrongHeroesFree) {
    const auto choose = [&](int32_t exploreId) {
        std::vector<int32_t> heroes;
        for (const std::string& id : teams().AutoSelectExploreTeam(ExploreTaskModel(1, exploreId)))
            heroes.push_back(player<HeroController>().GetHeroModelByUUID(id)->configId);
        return heroes;
    };
    EXPECT_THAT(choose(102), ElementsAre(11)) << "one star is enough";
    EXPECT_THAT(choose(101), ElementsAre(14, 16)) << "six stars, and two of level 40: 100 levels together";
    ASSERT_TRUE(journeys().UnlockExploreArea());
    Journey(102);
    ASSERT_TRUE(teams().SendTeam(102, Team({16})));
    EXPECT_THAT(choose(101), ElementsAre(11, 14, 15)) << "without six stars";
    for (const auto& hero : model().OwnedHeros) hero->Test_SetLevel(1);
    Keep();
    EXPECT_THAT(choose(101), IsEmpty());
}

// A payment and its journey are there together or not at all.
TEST_F(ExploreTest, KilledAtAnyMomentNothingIsLostOrDoubled) {
    ASSERT_TRUE(journeys().UnlockExploreArea());
    Give(CurrencyType::ACTION_POINT, 1e6);
    Journey(102);
    ASSERT_TRUE(SaveDB(model()));
    const int64_t before = Has(CurrencyType::ACTION_POINT);
    for (int round = 0; round < 6; ++round) {
        SignOut();
        DBController::DisposeUserConnection();
        RunAndKill(device.GetDice(), [&](int n) {
            if (n == 0) SignIn();
            const int32_t id = model().ExploreTaskModels[0]->exploreId;
            if (n % 2 == 0)
                teams().SendTeam(id, Team({15, 16}));
            else
                journeys().RecallExploreTeam(id);
        });
        SignIn();
        const ExploreTaskModel& journey = *model().ExploreTaskModels[0];
        const int64_t cost = journey.IsWaiting() ? 0 : 2;
        ASSERT_EQ(Has(CurrencyType::ACTION_POINT), before - cost) << "round " << round;
        ASSERT_EQ(journey.heroList.size(), journey.IsWaiting() ? 0u : 2u);
    }
}

}  // namespace
}  // namespace game
