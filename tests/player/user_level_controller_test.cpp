#include "player/user_level_controller.h"

#include "player/currency_type.h"
#include "player/wallet.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

class UserLevelTest : public PlayerFixture {
  protected:
    UserLevelTest() {
        tables.Write("PBPlayerLevelConfig",
                     "PlayerLevel,EXP,LevelUpRewardsCurrencyID,LevelUpRewardsCurrencyNum\n"
                     "1,100,1|4,10|5\n"
                     "2,200,1|3,20|0\n"
                     "3,300,1,30\n");
        SignIn();
        MessageCenter::AddListener(MessageType::Model_User_LevelUp, MessageEvent([this](Message& message) {
                                       levels.emplace_back(message.Get<int>("OldLevel"),
                                                           message.Get<int>("NewLevel"));
                                   }));
    }
    std::vector<std::pair<int, int>> levels;
};

TEST_F(UserLevelTest, OneGainCanPassSeveralLevelsAndGivesAllTheirRewards) {
    player<UserLevelController>().AddActiveExp(40, true);
    EXPECT_TRUE(levels.empty());
    player<UserLevelController>().AddActiveExp(300, true);
    EXPECT_THAT(levels, testing::ElementsAre(std::pair(1, 3)));
    EXPECT_EQ(model().GetUserExp(), 40);
    EXPECT_EQ(player<Wallet>().GetCurrencyCount(CurrencyType::GEM), 130);
    EXPECT_EQ(player<Wallet>().GetCurrencyCount(CurrencyType::COIN), 5);
    ASSERT_EQ(dialogs.pages.size(), 1u);
    const auto shown = dialogs.pages[0].parameters.Get<LevelUpPopupViewModel>("ViewModel");
    EXPECT_EQ(shown.level, 3);
    EXPECT_EQ(*shown.currencys.Find(1), 30);
    EXPECT_FALSE(shown.currencys.Find(3)) << "nothing of it isn't shown";

    SignIn();
    EXPECT_EQ(model().UserLevel(), 3);
}

TEST_F(UserLevelTest, TwentyGemsSpentAreWorthAPointOfExperience) {
    player<Wallet>().SpendCurrency(CurrencyType::GEM, 60, true);
    EXPECT_EQ(model().GetUserExp(), 3);
}

TEST_F(UserLevelTest, TheLastLevelFillsUpAndStays) {
    player<UserLevelController>().AddActiveExp(10'000, false);
    EXPECT_EQ(model().UserLevel(), 3);
    EXPECT_EQ(model().GetUserExp(), 300);
    EXPECT_EQ(dialogs.queue.size(), 1u) << "shown with the next pop-up";
}

}  // namespace
}  // namespace game
