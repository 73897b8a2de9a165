#include "steps/watch_rewards.h"

#include <set>

#include "app/identifies.h"
#include "startup/app_events.h"
#include "steps/page_paths.h"
#include "tests/steps/steps_fixture.h"

namespace game {
namespace {

class WatchRewardsTest : public StepsFixture {
  protected:
    void SetUp() override {
        tables.Write("PBAppleWatchRewardConfig",
                     "AppleWatchRewardID,RewardCurrencyID,RewardCurrencyNumMIN,RewardCurrencyNumMAX\n1,1|4,"
                     "10|5,11|6\n");
        StepsFixture::SetUp();
        model().SetLevel(5);
        Keep();
    }
    static std::string Chests(int count, const std::string& date) {
        std::string chests;
        for (int i = 0; i < count; ++i)
            chests += fmt::format(R"({}{{"chestId":1,"uuid":"u{}","date":"{}"}})", i ? "," : "", i, date);
        return R"({"Chests":[)" + chests + "]}";
    }
    WatchRewards& rewards() { return player<WatchRewards>(); }
};

TEST_F(WatchRewardsTest, ThirtyChestsADayArePaid) {
    const double gems = Have(CurrencyType::GEM);
    rewards().ClaimAppleWatchReward(Chests(31, "3-5"));
    EXPECT_DOUBLE_EQ(Have(CurrencyType::GEM), gems + 300);
    EXPECT_EQ(dialogs.pages.back().path, PagePaths::AppleWatchReward);
    const auto gifts = dialogs.pages.back().parameters.Get<AppleWatchRewardModel>(Identifies::AlertModel);
    EXPECT_EQ(gifts.openRewardIds.size(), 30u);
    EXPECT_DOUBLE_EQ(*gifts.currencys.Find(4), 150);
    SignIn();
    rewards().ClaimAppleWatchReward(Chests(1, "3-5"));
    rewards().ClaimAppleWatchReward(Chests(1, "2-5"));
    rewards().ClaimAppleWatchReward(Chests(1, "yesterday"));
    EXPECT_DOUBLE_EQ(Have(CurrencyType::GEM), gems + 300);
}

TEST_F(WatchRewardsTest, EachDayHasOneBoxHoweverLongNobodyLooked) {
    rewards().InitAppleWatchReward();
    for (const int days : {3, 14, 1, 16, 40}) {
        device.Advance(days * 86400.0);
        rewards().SortAndRemoveEarlyDays();
        std::set<int64_t> dates;
        for (const auto& box : model().appleWatchBoxies) dates.insert(box->date.Ticks());
        EXPECT_EQ(dates.size(), 15u) << "after " << days << " days";
        EXPECT_TRUE(dates.contains(DateTime::Now().Date().Ticks())) << "after " << days << " days";
    }
    Keep();  // boxes are saved with what was found in them
}

TEST_F(WatchRewardsTest, ChestsWaitForThePlayer) {
    AppEvents::OnWatchSessionDidReceiveMessage(Chests(2, "3-5"));
    const double gems = Have(CurrencyType::GEM);
    model().SetLevel(4);
    rewards().ClaimAppleWatchReward(Chests(1, "3-5"));
    EXPECT_DOUBLE_EQ(Have(CurrencyType::GEM), gems) << "too early";
    model().SetLevel(5);
    Keep();
    AppState::SetCurrentUserContext(nullptr);
    AppEvents::OnWatchSessionDidReceiveMessage(Chests(3, "3-5"));
    SignIn();
    const double before = Have(CurrencyType::GEM);
    AppState::CurrentUserContext()->InitializeEnterScene();
    EXPECT_DOUBLE_EQ(Have(CurrencyType::GEM), before + 30);
}

}  // namespace
}  // namespace game
