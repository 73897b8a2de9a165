/*
 * Checks the life of a quest: when it is handed out, how it counts, who may claim it and when it
 * begins anew or goes. A test writes its own small quest table, signs in, and then acts as the
 * game would, through the wallet, the clock and messages. It reads the outcome from the quest
 * models, the wallet and the database. The table has to stand before the sign-in that hands quests
 * out, and a second sign-in shows what was really saved.
 */
#include "app/badge_rule.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "gear/gear_controller.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "levelmap/stage_models.h"
#include "player/currency_type.h"
#include "player/flag_model.h"
#include "player/user_level_controller.h"
#include "player/wallet.h"
#include "proto/quests_records.pb.h"
#include "quests/quest_controller.h"
#include "quests/quest_model.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "storage/rows/quest_rows.h"
#include "tests/filled.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using State = QuestModel::QuestState;

// In seconds, as the device's clock is advanced by them.
constexpr double DAY = 86'400;

class QuestsTest : public PlayerFixture {
  protected:
    QuestsTest() {
        // The tests count from this day: one day on is Saturday the 6th, and the next week begins
        // on Monday the 8th.
        device.SetUtcTicks(DateTime(2021, 3, 5, 12, 0, 0).Ticks());  // a Friday
        // Each level takes 100 points of experience, so AddActiveExp(100) is exactly one level up.
        tables.Write("PBPlayerLevelConfig", "PlayerLevel,EXP\n1,100\n2,100\n3,100\n");
        tables.Write("PBGearConfig", "GearID,GearTypeID\n11,1\n");
    }
    // Rows of id, kind, quest before, levels, condition, A, B, C, and the rest as named here.
    void WriteQuests(const std::string& rows) {
        // Replaces the whole table, so a test may call this again for a new case. A row has 15
        // fields and thus 14 commas; one comma too few or too many shifts the rewards into other
        // columns.
        tables.Write(
            "PBQuestConfig",
            "QuestID,QuestTypeID,PreQuestID,MinPlayerLevel,MaxPlayerLevel,QuestConditionType,"
            "QuestParameterA,QuestParameterB,QuestParameterC,QuestRewardPlayerEXP,QuestRewardCurrencyIDs,"
            "QuestRewardCurrencyNum,QuestRewardGearIDs,HideQuest,QuestCompleteTime\n" +
                rows);
    }
    void SignInAt(int32_t level) {
        SignIn();
        model().SetLevel(level);
        Keep();
    }
    static QuestController& quests() { return player<QuestController>(); }
    // The quest must be held: what GetQuestModel returns is used without a look. Ask ListIds for
    // quests that may be gone.
    static State GetState(int32_t id) { return quests().GetQuestModel(id)->State(); }
    // Reading is enough to notice a new day or week. After the clock has moved, the count comes
    // back as 0 even if no message has told of the change.
    static double GetCount(int32_t id) { return quests().GetQuestModel(id)->CurrentCount(); }
    static double Has(int32_t currency) { return player<Wallet>().GetCurrencyCount(currency); }
    static void Spend(int32_t currency, double amount) {
        // Earning the same amount first makes sure that it can be spent and leaves the balance as
        // it was. Whatever a test then finds in the wallet comes from rewards.
        player<Wallet>().EarnCurrency(currency, amount, true);
        player<Wallet>().SpendCurrency(currency, amount, true);
    }
    static void Claim(int32_t id) {
        // Goes the way of a tap on the page, so the controller's own checks decide whether
        // anything is paid.
        MessageCenter::SendMessage(TypableMessage(MessageType::View_Quest_OnClickSubmit).Add("QuestID", id));
    }
    std::vector<int32_t> ListIds() {
        std::vector<int32_t> ids;
        for (const auto& [condition, held] : model().QuestDictionary)
            for (const auto& [id, quest] : held) ids.push_back(id);
        // The dictionary is grouped by condition first, so ids don't come out in order: tests
        // compare sorted lists.
        std::ranges::sort(ids);
        return ids;
    }
};

TEST_F(QuestsTest, ANewPlayerGetsWhatFitsHimAndKeepsIt) {
    WriteQuests(
        "1,1,0,1,99,25,100,,,,,,,,\n"
        "2,1,1,1,99,25,100,,,,,,,,\n"
        "3,1,0,5,99,25,100,,,,,,,,\n"
        "4,2,0,2,99,25,100,,,,,,,,\n");
    SignIn();
    // Quest 2 waits for quest 1, 3 asks for level 5 and 4 for level 2.
    EXPECT_THAT(ListIds(), ElementsAre(1));
    Spend(CurrencyType::COIN, 40);
    player<Wallet>().EarnCurrency(CurrencyType::COIN, 500, true);
    SignIn();
    EXPECT_EQ(GetCount(1), 40) << "what is earned doesn't count";
    // Far more than 32 bits hold, so the count must be limited before it is narrowed to a smaller
    // number.
    Spend(CurrencyType::COIN, 5e12);
    EXPECT_EQ(GetCount(1), 100) << "never beyond what is asked for";
    EXPECT_TRUE(BadgeRule::IsShown(BadgeType::Quest_Tab_Mainline));
    EXPECT_TRUE(BadgeRule::IsShown(BadgeType::Home_Button_Quest));

    // This makes him level 2, which lets quest 4 in. Quest 3 still asks for level 5, and 2 still
    // waits for 1.
    player<UserLevelController>().AddActiveExp(100, false);
    EXPECT_THAT(ListIds(), ElementsAre(1, 4)) << "a new level brings daily quests, but no main ones";
}

TEST_F(QuestsTest, AClaimPaysOnceAndBringsTheNextQuest) {
    // Coins are named twice among the rewards, 10 and 5, and have to add up to 15; the fraction of
    // 30.9 experience is dropped. Quest 2 asks for level 50 to be handed out, but follows on quest
    // 1 all the same.
    WriteQuests(
        "1,1,0,1,99,25,100,,,30.9,4|1|4,10|2|5,11,,\n"
        "2,1,1,50,99,1,1,,,,,,,,\n");
    SignIn();
    // A new player may own gems already, so only the difference is checked.
    const double gems = Has(CurrencyType::GEM);
    Claim(1);
    EXPECT_THAT(server.calls, IsEmpty()) << "it isn't done yet";
    Spend(CurrencyType::COIN, 100);

    // The tutorial's own claims don't wait for the server.
    Claim(1);
    EXPECT_THAT(ListIds(), ElementsAre(2)) << "whatever his level";
    // Quest 1 is gone by now, so this claim finds nothing to pay. The sign-in after it shows that
    // the payment and the change of quests were both saved.
    Claim(1);
    SignIn();
    EXPECT_THAT(ListIds(), ElementsAre(2));
    EXPECT_EQ(GetState(2), State::Submitable) << "he has that level already";
    EXPECT_EQ(Has(CurrencyType::COIN), 15);
    EXPECT_EQ(Has(CurrencyType::GEM), gems + 2);
    EXPECT_EQ(model().currencyProperty[CurrencyType::EXP].Earned, 30);
    EXPECT_EQ(player<GearController>().FindGearNumByConfigId(11), 1) << "gear is saved, too";
}

TEST_F(QuestsTest, TheServerIsAskedOnceAndMayRefuse) {
    WriteQuests("3,3,0,1,99,25,100,,,,1,7,,1,\n");
    SignIn();
    const double gems = Has(CurrencyType::GEM);
    Spend(CurrencyType::COIN, 100);
    // A refusal must leave the quest as it was, or he would lose the reward without having got it.
    server.Refuse();
    Claim(3);
    EXPECT_EQ(GetState(3), State::Submitable);
    server.Allow();
    server.holdsAnswers = true;
    Claim(3);
    // The first claim still waits for its answer, so this one must not reach the server. With the
    // refused one that makes two calls, not three.
    Claim(3);
    device.Advance(7 * DAY);
    EXPECT_EQ(GetState(3), State::Submitable) << "a new week doesn't take away what he has asked for";
    // The week has changed while the answer was under way. The reward of the old week is paid
    // first, and only then does the quest start again at nothing.
    server.Answer();
    EXPECT_EQ(Has(CurrencyType::GEM), gems + 7);
    EXPECT_THAT(server.calls, ElementsAre("quest/claimDailyReward", "quest/claimDailyReward"));
    EXPECT_EQ(GetState(3), State::Progress) << "and begins anew with it";
}

TEST_F(QuestsTest, AnAnswerForAnEarlierLoginPaysNothing) {
    WriteQuests("3,3,0,1,99,25,100,,,,1,7,,1,\n");
    SignIn();
    Spend(CurrencyType::COIN, 100);
    const double gems = Has(CurrencyType::GEM);
    server.holdsAnswers = true;
    Claim(3);
    // The answer that is held back belongs to the login before this one. If it paid now, the coins
    // would go to a model that has been loaded anew.
    SignIn();
    server.Answer();
    EXPECT_EQ(Has(CurrencyType::GEM), gems);
    EXPECT_EQ(GetState(3), State::Submitable) << "he can still claim it";
}

TEST_F(QuestsTest, AFullBagKeepsTheQuest) {
    WriteQuests("1,1,0,1,99,25,100,,,,4,10,11|11,,\n");
    SignIn();
    Spend(CurrencyType::COIN, 100);
    // Leaves room for one piece of gear while the quest gives two. Nothing may be paid in part:
    // the piece that would fit and the 10 coins stay out as well.
    while (player<GearController>().LeftGearPackageCapacity() > 1)
        player<GearController>().ObtainGearModel(11);
    Keep();
    Claim(1);
    EXPECT_THAT(dialogs.tips, ElementsAre("rpg.common.package.full"));
    EXPECT_EQ(GetState(1), State::Submitable);
    EXPECT_EQ(Has(CurrencyType::COIN), 0);
}

TEST_F(QuestsTest, DaysAndWeeksBeginAnew) {
    // HideQuest is 1 where a quest is looked at after its claim: such a quest stays held as
    // finished, while one without it leaves the list. Quest 4 counts finished daily quests.
    WriteQuests(
        "1,1,0,1,99,25,100,,,,,,,,\n"
        "2,2,0,1,99,25,100,,,,,,,1,\n"
        "3,3,0,1,99,25,100,,,,,,,1,\n"
        "4,3,0,1,99,22,5,,,,,,,1,\n");
    SignInAt(10);
    Spend(CurrencyType::COIN, 60);
    device.SetUtcTicks(DateTime(2021, 3, 4, 12, 0, 0).Ticks());
    EXPECT_EQ(GetCount(2), 60) << "a clock that is set back brings no new day";
    // One minute past midnight on Saturday: the daily quest starts at 0, the weekly one keeps its
    // 60.
    device.SetUtcTicks(DateTime(2021, 3, 6, 0, 1, 0).Ticks());
    EXPECT_EQ(GetCount(2), 0);
    EXPECT_TRUE(model().flagModel.showNew_QuestRefresh);
    EXPECT_EQ(GetCount(3), 60);
    // Quest 2 goes from 0 to 100 and quest 3 from 60 to its limit of 100, so both can be claimed.
    Spend(CurrencyType::COIN, 100);
    Claim(2);
    EXPECT_EQ(GetState(2), State::Finish);
    EXPECT_EQ(GetCount(4), 1) << "it counts the day's quests";
    Claim(3);
    EXPECT_EQ(GetState(3), State::Finish);
    EXPECT_EQ(GetCount(4), 1) << "but not those of the week";
    device.SetUtcTicks(DateTime(2021, 3, 8, 0, 1, 0).Ticks());
    EXPECT_EQ(GetCount(3), 0) << "weeks begin on Monday";
    EXPECT_EQ(GetCount(1), 100) << "the main line has all the time in the world";
}

TEST_F(QuestsTest, WhoOutgrowsAQuestLosesIt) {
    WriteQuests(
        "1,1,0,1,1,25,100,,,,,,,,\n"
        "2,1,0,1,99,1,2,,,,,,,,\n"
        "3,1,0,1,2,25,100,,,,,,,,\n"
        "4,2,0,1,1,25,100,,,,,,,,\n");
    SignIn();
    EXPECT_THAT(ListIds(), ElementsAre(1, 2, 3, 4));
    // At level 2 the quests that end with level 1 go, main and daily alike. Quest 3 ends with
    // level 2 and stays until the next level, which takes it away without a sign-in.
    player<UserLevelController>().AddActiveExp(100, false);
    SignIn();
    EXPECT_THAT(ListIds(), ElementsAre(2, 3)) << "a quest lasts through its highest level";
    EXPECT_EQ(GetState(2), State::Submitable) << "he has reached level 2";
    player<UserLevelController>().AddActiveExp(100, false);
    EXPECT_THAT(ListIds(), ElementsAre(2)) << "nothing comes back with a further level";
}

TEST_F(QuestsTest, ListsShowFirstWhatCanBeClaimed) {
    WriteQuests(
        "5,2,0,1,99,24,1,,,,,,,1,\n"
        "6,2,0,1,99,24,1,,,,,,,,\n"
        "7,2,0,1,99,25,1,,,,,,,1,\n"
        "2,2,0,1,99,26,1,,,,,,,1,\n"
        "9,2,0,1,99,26,1,,,,,,,1,\n"
        "8,1,0,1,99,26,1,,,,,,,1,\n");
    SignInAt(10);
    Spend(CurrencyType::STAMINA, 1);
    Claim(5);
    Claim(6);  // this one isn't shown any more
    Spend(CurrencyType::COIN, 1);
    std::vector<int32_t> ids;
    for (const auto& quest : quests().GetListedQuests(QuestKind::DAILY_QUEST)) ids.push_back(quest->ID());
    // Quest 7 can be claimed, 2 and 9 are under way, and 5 is finished but still listed. Quest 6
    // left with its claim, and 8 is of another kind.
    EXPECT_THAT(ids, ElementsAre(7, 2, 9, 5));
    EXPECT_EQ(quests().GetSubmitableQuestCount(QuestKind::DAILY_QUEST), 1);
}

TEST_F(QuestsTest, EachKindBeginsAnewInItsOwnTime) {
    using Kind = QuestKind;
    const std::tuple<int32_t, bool, bool> cases[] = {
        // on the next day, in the next week
        {Kind::NORMAL_QUEST, false, false},   {Kind::DAILY_QUEST, true, true},
        {Kind::WEEKLY_QUEST, false, true},    {Kind::EXPLORE_QUEST, true, true},
        {Kind::PASS_DAILY_QUEST, true, true}, {Kind::PASS_WEEKLY_QUEST, false, true}};
    std::string rows;
    for (const auto& [kind, daily, weekly] : cases)
        rows += fmt::format("{0},{0},0,1,99,25,9,,,,,,,,\n", kind);
    WriteQuests(rows);
    SignInAt(10);
    for (const auto& [kind, daily, weekly] : cases) {
        const auto quest = std::make_shared<QuestModel>(kind);
        // Put in by hand, so that each kind is held whatever hands it out otherwise. The outer key
        // must be the quest's own condition.
        model().QuestDictionary[QuestCondition::SPEND_COIN][kind] = quest;
        quest->SetCurrentCount(5);
    }
    Keep();
    device.Advance(DAY);  // a Saturday
    for (const auto& [kind, daily, weekly] : cases) EXPECT_EQ(GetCount(kind), daily ? 0 : 5) << kind;
    device.Advance(2 * DAY);
    for (const auto& [kind, daily, weekly] : cases) EXPECT_EQ(GetCount(kind), weekly ? 0 : 5) << kind;
}

// Heroes are counted from the very level, stars and power that are asked for.
TEST_F(QuestsTest, ConditionsAreMetAtTheirLimits) {
    tables.Write("PBHeroConfig", "HeroID,ClassID,HeroStarLevel\n11,111,3\n");
    tables.Write("PBClassConfig", "ClassID,ClassTypeID\n111,3\n");
    tables.Write("PBStageConfig", "StageID\n10101\n10102\n");
    SignInAt(20);
    HeroModel& hero = *player<HeroController>().ObtainHeroModel(11);
    hero.Test_SetLevel(30);
    model().passedStages = {std::make_shared<StageModel>(DBStageModel{.stageId = 10101, .starCount = 2})};
    Keep();
    const std::tuple<int32_t, int32_t, double, double> cases[] = {
        // the condition, A, B and C
        {QuestCondition::USER_REACH_LEVEL, 20, 0, 0},
        {QuestCondition::HERO_CONTAIN_STAR_COUNT, 9, 3, 0},
        {QuestCondition::HERO_CONTAIN_LEVEL_COUNT, 9, 30, 0},
        {QuestCondition::PASS_SPECIAL_STAGE, 10101, 0, 2}};
    // Builds a quest outside the player's dictionary and advances it by its condition alone,
    // without a message, so the count comes from what the player has at that moment.
    const auto count = [&](int32_t condition, double a, double b, double c) {
        WriteQuests(fmt::format("1,1,0,1,99,{},{},{},{},,,,,,\n", condition, a, b, c));
        QuestModel quest(1);
        quest.Advance(condition);
        return double(quest.CurrentCount());
    };
    for (const auto& [condition, a, b, c] : cases) {
        EXPECT_EQ(count(condition, a, b, c), 1) << condition;
        const bool isFirst = condition == QuestCondition::USER_REACH_LEVEL;
        // Raises just the limit that is tested: the level from 20 to 21, the hero's stars from 3
        // to 4 or level from 30 to 31, the stage's stars from 2 to 3. For the last three, A is a
        // number of heroes or a stage and stays as it is.
        EXPECT_EQ(count(condition, a + isFirst, b + (b > 0), c + (c > 0)), 0) << condition << ", one more";
    }
    EXPECT_EQ(count(QuestCondition::PASS_SPECIAL_STAGE, 10102, 0, 2), 0) << "another stage";
}

TEST_F(QuestsTest, ANewDayEndsTheQuestsOfAnOldArea) {
    tables.Write("PBExploreAreaConfig", "ExploreAreaID,ExploreQuests\n1,41|42|44\n2,43\n");
    WriteQuests(
        "40,1,0,1,99,25,100,,,,,,,,\n"
        "41,4,0,2,99,25,100,,,,,,,,\n42,4,0,2,99,24,100,,,,,,,,\n43,4,0,2,99,25,100,,,,,,,,\n"
        "44,4,0,0,0,25,100,,,,,,,,\n");
    SignIn();
    model().SetLevel(2);
    model().newestExploreAreaId = 1;
    quests().RefreshExploreQuest();
    EXPECT_THAT(ListIds(), ElementsAre(40, 41, 42)) << "he has outgrown the last one";
    model().newestExploreAreaId = 2;
    Keep();
    quests().RefreshExploreQuest();
    EXPECT_THAT(ListIds(), ElementsAre(40, 41, 42)) << "they last for their day";
    device.Advance(DAY);
    // This read already starts the quest's own new day. The message after it must still swap the
    // quests of area 1 for that of area 2, though quest 41 no longer looks old.
    GetCount(41);  // looked at before anybody has told of the new day
    MessageCenter::SendMessage(TypableMessage(MessageType::Day_Changed));
    EXPECT_THAT(ListIds(), ElementsAre(40, 43));
}

TEST_F(QuestsTest, AJourneysQuestBeginsWithTheStepsOfToday) {
    tables.Write("PBExploreAreaConfig", "ExploreAreaID,ExploreQuests\n1,41|42\n");
    WriteQuests("41,4,0,2,99,19,1000,,,,,,,,\n42,4,0,2,99,19,300,,,,,,,,\n");
    SignInAt(2);
    // The steps must be there before the quests are handed out, as those take over the day's 400
    // as their first count. Quest 42 asks for 300 and is done at once.
    player<StepDays>().GetTodayActivity().SetTotalSteps(400);
    model().newestExploreAreaId = 1;
    Keep();
    quests().RefreshExploreQuest();
    EXPECT_EQ(GetCount(41), 400);
    EXPECT_EQ(GetState(42), State::Submitable) << "he has walked that far already";
}

TEST_F(QuestsTest, ANewDayLooksAgainWhetherAnythingCanBeClaimed) {
    WriteQuests(fmt::format("41,{},0,1,99,25,100,,,,,,,,\n", QuestKind::DAILY_QUEST));
    SignIn();
    ASSERT_THAT(ListIds(), ElementsAre(41));
    bool isTold = false;
    MessageCenter::AddListener(MessageType::View_UpdateBadge, [&](Message& message) {
        // Other badges may be told of before or after, so one match is kept and later messages
        // don't undo it.
        isTold |= message.Get<BadgeType>(Identifies::BADGE_TYPE) == BadgeType::Quest_Tab_Daily;
    });
    device.Advance(DAY);
    MessageCenter::SendMessage(TypableMessage(MessageType::Day_Changed));
    EXPECT_TRUE(isTold);
}

// What each condition listens to, and how far it then is.
TEST_F(QuestsTest, WhatPlayersDoMovesTheirQuests) {
    struct Case {
        int32_t condition, a, b, c;
        Message message;
        double count;
    };
    const auto tell = [](MessageType type) { return TypableMessage(type); };
    const auto win = [&](int32_t stage, int32_t stars) {
        return tell(MessageType::Battle_PVE_ResultWin).Add("StageID", stage).Add("Star", stars);
    };
    const auto learn = [&](bool isPassive) {
        return tell(MessageType::Model_Hero_Skillup_Success).Add("IsPassive", isPassive);
    };
    // Most targets are 9, so a message that counted twice would show as 2 and not be hidden by the
    // limit. For conditions 8 and 9, A is the stage, B how often and C the stars it takes; A of 0
    // accepts 10101 with a single star.
    const std::vector<Case> cases{
        {2, 9, 0, 0, tell(MessageType::Model_Hero_Levelup_Success), 1},
        {3, 9, 0, 0, tell(MessageType::Model_Hero_Starup_Success), 1},
        {4, 9, 0, 0, learn(false), 1},
        {4, 9, 0, 0, learn(true), 0},
        {5, 9, 0, 0, learn(true), 1},
        {5, 9, 0, 0, learn(false), 0},
        {8, 10101, 9, 2, win(10101, 2), 1},
        {8, 10101, 9, 2, win(10101, 1), 0},
        {8, 10101, 9, 2, win(10102, 3), 0},
        {9, 0, 9, 0, win(10101, 1), 1},
        {9, 10102, 9, 2, win(10102, 2), 1},
        {9, 10102, 9, 2, win(10102, 1), 0},
        {16, 9, 0, 0, tell(MessageType::Battle_PVP_ResultWin), 1},
        {16, 9, 0, 0, tell(MessageType::Battle_PVP_ResultFailed), 1},
        {17, 9, 0, 0, tell(MessageType::UpdateTech), 1},
        {18, 9, 0, 0, tell(MessageType::Model_Ads_WatchedRewardVideo), 1},
        {19, 999, 0, 0, tell(MessageType::Model_CollectSteps_Successed).Add("DeltaSteps", CustomDouble(250)),
         250},
        {20, 9, 0, 0, tell(MessageType::Model_UpdateGearLevel_Success), 1},
        {21, 9, 0, 0, tell(MessageType::Model_UpdateGearStarLevel_Success), 1},
        {26, 9, 0, 0, win(10102, 1), 1},
        {27, 9, 0, 0, tell(MessageType::Battle_DarkRush_ResultWin), 1},
        {28, 9, 0, 0, tell(MessageType::Model_Rune_Obtain), 1},
    };
    SignIn();
    for (const Case& one : cases) {
        WriteQuests(fmt::format("1,1,0,1,99,{},{},{},{},,,,,,\n", one.condition, one.a, one.b, one.c));
        model().QuestDictionary.clear();
        // The player holds this one quest under the condition of the case, so nothing else can
        // move the count.
        model().QuestDictionary[one.condition][1] = std::make_shared<QuestModel>(1);
        Message message = one.message;
        MessageCenter::SendMessage(message);
        EXPECT_EQ(GetCount(1), one.count) << one.condition << " " << message.Name;
    }
}

TEST_F(QuestsTest, LevelsOfHeroesAreSavedWithTheirQuests) {
    WriteQuests("1,1,0,1,99,2,9,,,,,,,,\n");
    SignIn();
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Hero_Levelup_Success));
    // Reads the row from the database and not from the model, which shows that the message alone
    // led to a save.
    const auto stored = [] { return DBController::Query<DBQuestModel>(PLAYER, "")->at(0).currentProgress; };
    EXPECT_EQ(stored(), 1);
}

TEST_F(QuestsTest, RowAndBackupKeepAllOfAQuest) {
    auto row = FillRow<DBQuestModel>();
    // Time and state pass through a conversion, so they need values that come back unchanged; the
    // time is given down to the millisecond.
    row.lastSysncTime = "2021-03-05T14:07:09.123";
    row.questState = int32_t(State::Finish);
    EXPECT_EQ(QuestModel(row).ToDBModel(), row);
    EXPECT_EQ(QuestModel(QuestModel(row).ConvertToProtoBuffer()).ToDBModel(), row);
    row.questState = 77;
    EXPECT_EQ(QuestModel(row).ToDBModel().questState, int32_t(State::Progress)) << "nobody knows that state";
}

}  // namespace
}  // namespace game
