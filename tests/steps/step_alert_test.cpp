#include "steps/views/step_alert.h"

#include "app/identifies.h"
#include "engine/ui/icon_text.h"
#include "player/user_model.h"
#include "steps/page_paths.h"
#include "steps/step_controller.h"
#include "steps/views/apple_watch_reward.h"
#include "tests/ui/page_fixture.h"
#include "ui/alerts/alert_opener.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"

namespace game {
namespace {

class StepAlertTest : public PagesTest {
  protected:
    void SetUp() override {
        PagesTest::SetUp();
        AppState::SetCurrentUserContext(std::make_unique<UserContext>("player"));
    }
    void TearDown() override {
        PagesTest::TearDown();
        AppState::SetCurrentUserContext(nullptr);
    }
    static void Open(const char* path, const char* name, const auto& model) {
        ItemMap parameters;
        parameters.Set(name, model);
        EXPECT_TRUE(AlertOpener::TryOpen(path, parameters));
    }
    static StepAlertModel Offer(double steps) {
        StepAlertModel offer{.dayString = "2020-01-01"};
        offer.steps = steps;
        offer.energy = steps / 10;
        offer.castGem = steps * 0.03;
        offer.canShowAd = true;
        return offer;
    }
    static const engine::Node* Find(const std::string& tag, const std::string& path) {
        BasePage* alert = GetAlert(tag);
        return alert ? alert->root()->Find("frame/content/" + path) : nullptr;
    }
    static std::string Steps() {
        const auto* node =
            Find(AlertTagIdentifies::STEP_ALERT, "StepAlert(Clone)/Content/current_efficiency/step_text");
        return node ? node->Get<engine::Text>()->GetText() : "";
    }
    static const engine::Node* Button(const char* name) {
        return Find(AlertTagIdentifies::STEP_ALERT, std::string("StepAlert(Clone)/Content/bar/") + name);
    }
    static std::string ReadTitle(const char* button) {
        return Button(button)->Find("TitleContent")->GetChild(0)->Get<engine::Text>()->GetText();
    }
    static bool IsShown(const char* button) { return Button(button) && Button(button)->IsActive(); }
};

TEST_F(StepAlertTest, FromLevelTenOnThePlayerHasAChoice) {
    for (const int level : {9, 10}) {
        AppState::CurrentUserContext()->model().SetLevel(level);
        Open(PagePaths::StepAlert, Identifies::STEP_MODEL, Offer(8432.5));
        RunFrames(2);
        EXPECT_EQ(Steps(), "8,432");
        EXPECT_TRUE(IsShown("OK"));
        EXPECT_EQ(IsShown("Watch"), level == 10);
        EXPECT_EQ(IsShown("Pay"), level == 10);
        const std::string price = Button("Pay")->Get<CommonButton>()->priceText()->GetText();
        EXPECT_THAT(price, testing::HasSubstr("253")) << "the gems it costs";
        if (level == 10) {
            EXPECT_THAT(ReadTitle("Watch"), testing::HasSubstr("+20.0%"));
            EXPECT_THAT(ReadTitle("Pay"), testing::HasSubstr("+60.0%"));
        }
        StepAlert::CloseStepAlert();
        RunFrames(2);
    }
}

TEST_F(StepAlertTest, AnotherOfferTakesThePlaceOfTheFirst) {
    Open(PagePaths::StepAlert, Identifies::STEP_MODEL, Offer(100));
    Open(PagePaths::StepAlert, Identifies::STEP_MODEL, Offer(250));
    EXPECT_EQ(Steps(), "250");
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Ads_StateRefresh));
    EXPECT_EQ(Steps(), "250") << "the first one is back";
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_ConvertUnusedSteps_Successed));
    RunFrames(2);
    EXPECT_FALSE(GetAlert(AlertTagIdentifies::STEP_ALERT)) << "there is nothing left to choose";
}

TEST_F(StepAlertTest, TheWatchsGiftsAreShownUntilThePlayerThanks) {
    AppleWatchRewardModel gifts{.openRewardIds = {1, 2}, .currencys = {}};
    gifts.currencys[4] = 640;
    gifts.currencys[3] = 48;
    Open(PagePaths::AppleWatchReward, Identifies::AlertModel, gifts);
    const engine::Node* reward =
        Find(AlertTagIdentifies::APPLE_WATCH_REWARD, "AppleWatchReward(Clone)/reward");
    ASSERT_TRUE(reward);
    EXPECT_EQ(reward->GetChildren().size(), 2u);
    const auto* sure = Find(AlertTagIdentifies::APPLE_WATCH_REWARD, "AppleWatchReward(Clone)/sureButton");
    ASSERT_TRUE(sure);
    Click(sure->Get<CommonButton>()->priceButton());
    RunFrames(2);
    EXPECT_FALSE(GetAlert(AlertTagIdentifies::APPLE_WATCH_REWARD));
}

}  // namespace
}  // namespace game
