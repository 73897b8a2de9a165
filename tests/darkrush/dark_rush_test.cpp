#include "battle/actor_defines.h"
#include "battle/page_paths.h"
#include "darkrush/dark_rush_controller.h"
#include "darkrush/dark_rush_model.h"
#include "darkrush/dark_rush_result.h"
#include "player/currency_type.h"
#include "player/flag_model.h"
#include "proto/darkrush_records.pb.h"
#include "proto/messages.pb.h"
#include "proto/user_record.pb.h"
#include "tests/battle/battle_fixture.h"
#include "tests/filled.h"
#include "tests/run_and_kill.h"
#include "tests/scripted_dice.h"

namespace game {
namespace {

using testing::ElementsAre;

// Two stages. The first wave falls at once; nobody stands the second one.
class DarkRushTest : public BattleFixture, public engine::Trackable {
  protected:
    DarkRushTest() {
        BeginWith({{"PBBlackStageConfig",
                    "BlackStageID,StageMapResourceID,BlackBuffID,BlackBuffWeight,MonsterPackageMember,"
                    "MonsterPackageID1,LootCurrencyID,LootParameter,LootCurrencyProbability,"
                    "LootCurrencyBaseNum,LootCurrencyNumMIN,LootCurrencyNumMAX\n"
                    "1,by_night,1|2,1|3,2,11|12,30,1,10000,5,1,1\n2,,,,2,11|12,31,1,10000,5,1,1\n"},
                   {"PBBlackBuffConfig",
                    "BlackBuffID,BlackBuffParameterA,BlackBuffParameterB,BlackBuffParameterC\n"
                    "1,,9800401,\n2,1|2,9800101|9800301,9801501\n"},
                   {"PBMonsterPackageConfig",
                    "MonsterPackageID,MonsterIDs,MonsterPosition,MonsterLevel\n11,41,2,1\n12,5,2,900\n"}});
        auto answer = std::make_shared<marchlit::protobuf::APIResponseData>();
        auto& schedule = *answer->mutable_eventget()->mutable_darkrush();
        for (const int32_t id : {1, 2, 99}) {
            auto& event = *schedule.add_config();
            event.set_eventid(id);
            for (const int32_t day : {1, 3, 9}) event.add_openday(day);
        }
        schedule.mutable_current()->set_eventid(1);
        server.answer.data = answer;
        MessageCenter::AddListener(MessageType::Model_RequestEventConfig_Success,
                                   MessageEvent::To<&DarkRushTest::OnSchedule>(this));
        rush().Request_EventGet();
        player<Wallet>().EarnCurrency(CurrencyType::GEM, 1000 - double(Has(CurrencyType::GEM)), true);
    }
    void OnSchedule(Message& message) {
        stages = message.Get<std::vector<DarkRushStageModel>>("DarkRushData");
    }
    DarkRushController& rush() { return player<DarkRushController>(); }
    CustomDouble GemsSpent() { return model().currencyProperty[CurrencyType::GEM].Spent; }
    DarkRushModel& Stage(int32_t id) { return *rush().FindStage(id); }

    std::vector<DarkRushStageModel> stages;
};

TEST_F(DarkRushTest, FurtherTeamsOpenWithTheRecordAndStay) {
    DarkRushModel stage(1, *model().heroFormation);
    for (const auto& [record, teams] : {std::pair(11, 1), {12, 2}, {24, 2}, {25, 3}, {3, 3}}) {
        stage.RefreshHistoryRecord(record);
        EXPECT_EQ(stage.groupList.size(), size_t(teams)) << record;
    }
    EXPECT_EQ(stage.historyRecoard, 25);
}

TEST_F(DarkRushTest, ANewDayBringsTriesAndAnotherPower) {
    ASSERT_EQ(stages.size(), 2u) << "this version knows no stage 99";
    EXPECT_TRUE(stages[0].isOpen);
    EXPECT_FALSE(stages[1].isOpen);
    EXPECT_THAT(stages[0].openDays, ElementsAre(DayOfWeek::Monday, DayOfWeek::Wednesday));
    EXPECT_EQ(Stage(2).buffID, 0);
    EXPECT_EQ(Stage(1).groupList[0].GetHeroFormation(), *model().heroFormation);
    EXPECT_TRUE(model().flagModel.hasNewEventFlag);

    Stage(1).currentChallengeTime = Stage(2).currentChallengeTime = 4;
    Stage(1).buffID = 7;
    rush().Request_EventUpdate();
    EXPECT_EQ(Stage(1).buffID, 7) << "it is the same day";
    device.Advance(86400);
    ScriptedDice dice(device, {0.25});  // of 4: the first one has 1
    rush().Request_EventGet();
    EXPECT_EQ(Stage(1).buffID, 1);
    EXPECT_EQ(stages[0].spendTimeCurrencyNum, 0);
    EXPECT_EQ(stages[1].spendTimeCurrencyNum, -1) << "that one isn't open";
    server.answer.data = nullptr;
    stages.clear();
    rush().Request_EventGet();
    EXPECT_TRUE(stages.empty()) << "an answer without a schedule is none";
}

TEST_F(DarkRushTest, ABattleCountsItsWavesAndItsTry) {
    rush().Attack(2);
    EXPECT_EQ(BattleModel::Current(), nullptr) << "closed today";
    rush().Attack(1);
    ASSERT_TRUE(BattleModel::Current());
    EXPECT_EQ(dialogs.pages.back().parameters.Get<std::string>(ActorDefines::STAGE_RESOURCE_MAP), "by_night");
    SilentField field(engine, Controller());
    field.Begin();
    ASSERT_TRUE(field.PlayToTheEnd());
    EXPECT_EQ(Stage(1).historyRecoard, 1);
    EXPECT_EQ(Stage(1).currentChallengeTime, 1);
    EXPECT_EQ(Has(CurrencyType::ENERGY_SERUM), 6);
    EXPECT_EQ(GemsSpent(), 0) << "the first one is free";
    EXPECT_FALSE(model().flagModel.hasNewEventFlag);
    EXPECT_EQ(server.calls.back(), "event/darkrush/finish");
    SignIn();
    EXPECT_EQ(Stage(1).currentChallengeTime, 1);
}

TEST_F(DarkRushTest, RaidsBringTheBestLootAgainAtTheirPrice) {
    rush().Raid(1);
    EXPECT_EQ(dialogs.tips.size(), 1u) << "he must have won here himself";
    Stage(1).historyRecoard = 2;
    rush().Raid(1);
    server.holdsAnswers = true;
    for (int tap = 0; tap < 2; ++tap) rush().Raid(1);
    server.Answer();
    server.holdsAnswers = false;
    EXPECT_EQ(GemsSpent(), 240) << "he never agreed to the price of a third one";
    rush().Raid(1);
    EXPECT_EQ(Has(CurrencyType::ENERGY_SERUM), 3 * 7);
    EXPECT_EQ(GemsSpent(), 240 + 600);
    EXPECT_EQ(dialogs.pages.back().path, PagePaths::DarkRushVictory);
    EXPECT_FALSE(dialogs.pages.back().parameters.Get<DarkRushVictoryViewModel>("ViewModel").isShowNew);

    rush().Raid(1);
    EXPECT_EQ(Stage(1).currentChallengeTime, 3) << "the last one is too dear";
    player<Wallet>().EarnCurrency(CurrencyType::GEM, 5000, true);
    server.holdsAnswers = true;
    rush().Raid(1);
    rush().Raid(1);
    server.Answer();
    rush().Raid(1);
    EXPECT_EQ(Stage(1).currentChallengeTime, 4);
    EXPECT_EQ(GemsSpent(), 240 + 600 + 1200);
}

TEST_F(DarkRushTest, RecordsOpenTeamsAndAllOfItComesBack) {
    Stage(1).RefreshHistoryRecord(30);
    Stage(1).RefreshHistoryRecord(5);
    EXPECT_EQ(Stage(1).historyRecoard, 30);
    ASSERT_EQ(Stage(1).groupList.size(), 3u);
    Formation<std::string> team(6);
    team[4] = model().OwnedHeros[1]->id;
    rush().SaveTeam(1, 2, team);
    rush().SaveTeam(1, 7, team);
    EXPECT_TRUE(Stage(1).IsUsedInFormation(team[4]));

    const DBDarkRushModel row = Stage(1).ToDBModel();
    SignIn();
    EXPECT_EQ(Stage(1).ToDBModel(), row);
    EXPECT_EQ(Stage(1).groupList[2].GetHeroFormation(), team);
    UserModel copy("copy", "");
    ASSERT_TRUE(ConvertGameData(ToProtoGameData(model()), copy));
    EXPECT_EQ(copy.darkRushModels[1]->ToDBModel(), row);
    EXPECT_EQ(copy.darkRushModels[1]->groupList[2].GetHeroFormation(), team);
}

// Whenever the phone dies, each try that was counted has its loot, and the other way round.
TEST_F(DarkRushTest, KilledAtAnyMomentEachTryHasItsLoot) {
    for (int round = 0; round < 6; ++round) {
        SignOut();
        DBController::DisposeUserConnection();
        RunAndKill(device.GetDice(), [&](int n) {
            if (n == 0) SignIn(), rush().Request_EventGet();
            Stage(1).currentChallengeTime = 0;
            Stage(1).historyRecoard += 1;  // so that the file tells how many there were
            rush().Raid(1);
        });
        SignIn();
        const int32_t record = Stage(1).historyRecoard;
        double loot = 0;
        for (int32_t waves = 1; waves <= record; ++waves) loot += 5 + waves;
        EXPECT_EQ(Has(CurrencyType::ENERGY_SERUM), loot);
    }
    EXPECT_GT(Stage(1).historyRecoard, 0) << "hardly anything was done";
}

}  // namespace
}  // namespace game
