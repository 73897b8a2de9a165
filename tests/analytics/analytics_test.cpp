#include "ads/ad_controller.h"
#include "analytics/analytics_manager.h"
#include "app/identifies.h"
#include "battle/battle_type.h"
#include "native/sdks.h"
#include "player/currency_price_model.h"
#include "player/currency_type.h"
#include "proto/server_records.pb.h"
#include "proto/user_record.pb.h"
#include "quests/quest_model.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Event = AnalyticsFlags;

class AnalyticsTest : public PlayerFixture {
  protected:
    AnalyticsTest() {
        tables.Write("PBQuestConfig", "QuestID,QuestTypeID,MinPlayerLevel\n1,1,99\n5,5,99\n");
        SignIn();
        TakeEvents();
    }
    // Those since the last call, with the parameter of each.
    static std::vector<std::string> TakeEvents() {
        std::vector<std::string> told;
        for (const auto& [name, parameters] : std::exchange(Sdks::scriptedAnalytics.events, {}))
            told.push_back(parameters.empty() ? name : fmt::format("{} {}", name, parameters[0].second));
        return told;
    }
    static std::vector<std::string> Tell(Message message) {
        MessageCenter::SendMessage(message);
        return TakeEvents();
    }
};

TEST_F(AnalyticsTest, TwoServicesHearTheSame) {
    AnalyticsManager::LogEvent(Event::hero_starred);
    EXPECT_THAT(Sdks::scriptedSecondAnalytics.events, IsEmpty()) << "it hasn't said that it can run here";
    AppState::IsAnalyticsServiceAvailable = true;
    AnalyticsManager::LogEvent("talent_levelled", {{"id", "7"}});
    ASSERT_EQ(Sdks::scriptedSecondAnalytics.events.size(), 1u);
    EXPECT_EQ(Sdks::scriptedSecondAnalytics.events[0], Sdks::scriptedAnalytics.events.back());
}

TEST_F(AnalyticsTest, FirstTimesAreToldOnceForEachPlayer) {
    AnalyticsManager::LogEvent(Event::FTUE_mail_checked);
    for (int i = 0; i < 2; ++i) AnalyticsManager::LogFTUEEvent(Event::FTUE_mail_checked);
    EXPECT_THAT(TakeEvents(), ElementsAre("FTUE_mail_checked", "FTUE_mail_checked"));
    EXPECT_FALSE(AnalyticsManager::IsBeenTracked(Event::FTUE_forum_clicked));
    ASSERT_TRUE(SaveDB(model()));
    const auto backup = ToProtoGameData(model());
    SignIn();
    AnalyticsManager::LogFTUEEvent(Event::FTUE_mail_checked);
    EXPECT_THAT(TakeEvents(), testing::Not(testing::Contains("FTUE_mail_checked")));

    UserModel otherPhone(PLAYER, "short");
    ASSERT_TRUE(ConvertGameData(backup, otherPhone));
    EXPECT_TRUE(otherPhone.analyticsFlags[int32_t(Event::FTUE_mail_checked)]);
    EXPECT_EQ(ConvertToPBUserModel(otherPhone).analytics_model().flags(0).tag(), "FTUE_mail_checked");
    EXPECT_TRUE(UserModel("another", "").analyticsFlags.empty()) << "he begins without any";
}

TEST_F(AnalyticsTest, OnlyTheFirstStepAfterTheTutorialIsTold) {
    AnalyticsManager::EnableAfterTutorialOperationTrack();
    AnalyticsManager::LogFTUEOperationEvent(Event::FTUE_1st_hero_clicked);
    EXPECT_THAT(TakeEvents(), IsEmpty()) << "the tutorial still leads him";
    AnalyticsManager::LogFTUEEvent(Event::FTUE_tutorial_completed);
    AnalyticsManager::LogFTUEOperationLevelClick(10107);
    AnalyticsManager::LogFTUEOperationLevelClick(10106);
    AnalyticsManager::LogFTUEOperationEvent(Event::FTUE_1st_mail_clicked);
    EXPECT_THAT(TakeEvents(), ElementsAre("FTUE_tutorial_completed", "FTUE_1st_stage_10106_clicked"));
}

TEST_F(AnalyticsTest, MessagesBecomeEvents) {
    const auto quest = [](int32_t id) {
        return TypableMessage(MessageType::Model_Quest_SubmitSuccess)
            .Add("QuestModel", std::make_shared<QuestModel>(id));
    };
    EXPECT_THAT(Tell(quest(5)),
                ElementsAre("task_completed 5", "FTUE_task_completed", "battlepass_daily_quest_completed 5"));
    EXPECT_THAT(Tell(quest(1)), ElementsAre("task_completed 1"));

    const auto win = TypableMessage(MessageType::Battle_PVE_ResultWin).Add("StageID", 10106);
    EXPECT_THAT(Tell(win), ElementsAre("FTUE_battle_6_finished"));
    EXPECT_THAT(Tell(win), IsEmpty());

    const TypableMessage stepReward(MessageType::StepPhaseCollectReward);
    EXPECT_THAT(Tell(stepReward), ElementsAre("FTUE_step_reward_clicked"));
    EXPECT_THAT(Tell(stepReward), ElementsAre("step_reward_collected"));

    TypableMessage opponents(MessageType::Model_Tournament_RefreshOppenentSuccess);
    EXPECT_THAT(Tell(opponents), ElementsAre("pvp_refreshed", "pvp_free_refreshed"));
    opponents.Add("CurrencyPrice", CurrencyPriceModel({{CurrencyType::GEM, CustomDouble(30)}}));
    EXPECT_THAT(Tell(opponents), ElementsAre("pvp_refreshed", "pvp_gem_refreshed 30"));

    const auto watch = [](AdVideoType type) {
        return TypableMessage(MessageType::Model_Ads_WatchedRewardVideo).Add(Identifies::ADS_TYPE, type);
    };
    EXPECT_THAT(Tell(watch(AdVideoType::MapReward)), ElementsAre("map_bonus_ad_rewarded"));
    EXPECT_THAT(Tell(watch(AdVideoType::Stamina)), IsEmpty());

    const auto buyBag = [](double price) {
        return TypableMessage(MessageType::Model_ExtendedPackSlotSuccess)
            .Add("PurchasePrice", CustomDouble(price));
    };
    EXPECT_THAT(Tell(buyBag(12.5)), ElementsAre("equipment_bag_gem_purchased 12"));
    EXPECT_THAT(Tell(buyBag(13.5)), ElementsAre("equipment_bag_gem_purchased 14"));
    EXPECT_THAT(Tell(TypableMessage(MessageType::Model_Pet_PurchaseSlot_Success)
                         .Add("PetPurchaseSlotType", BattleType::DarkRush)
                         .Add("PetPurchaseSlotPrice", CustomDouble(60))),
                ElementsAre("pet_slot_darkrush_gem_purchased 60"));
    EXPECT_THAT(Tell(TypableMessage(MessageType::View_Tournament_RefreshShop)),
                ElementsAre("honor_refreshed", "arena_shop_gem_refreshed"));
    SignOut();
    EXPECT_THAT(Tell(quest(1)), IsEmpty()) << "nobody is there whose play could be told of";
}

}  // namespace
}  // namespace game
