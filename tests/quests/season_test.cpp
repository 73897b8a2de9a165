// A player lives through a whole season: he walks, fights and trains each day, and claims what he has done.
#include "battles/road_player.h"
#include "battles/tables.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/gear_sales.h"
#include "gear/gear_upgrades.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "quests/pass_controller.h"
#include "quests/pass_model.h"
#include "quests/quest_controller.h"
#include "quests/quest_model.h"
#include "tests/steps/steps_fixture.h"

namespace game {
namespace {

class WholeSeasonTest : public StepsFixture {
  protected:
    static constexpr int32_t STAGE = 10101, DAYS = 57;

    void SetUp() override {
        battles::UseTables("content/tables");
        // Tables and clock are set before the base class sets the player up, so that he starts
        // within the season and with the game's own tables.
        device.SetUtcTicks(DateTime(2026, 1, 1, 8, 0, 0).Ticks());  // a season's first day
        StepsFixture::SetUp();
        EXPECT_TRUE(battles::RoadPlayer().Fight(STAGE));
        model().SetLevel(30);
        // The level was set directly, so the message of a level-up is sent by hand for those who
        // listen to it. The save after it lets the sign-in start from level 30.
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_User_LevelUp));
        ASSERT_TRUE(SaveDB(model()));
        SignIn();
        StartCounting();
    }

    static QuestController& quests() { return player<QuestController>(); }
    static PassModel& pass() { return player<PassController>().GetPass(); }

    void LiveOneDay() {
        for (const int32_t currency : {CurrencyType::ENERGY, CurrencyType::COIN, CurrencyType::STAMINA})
            player<Wallet>().EarnCurrency(currency, 1e6, true);
        Walk(8000);
        for (int battle = 0; battle < 9; ++battle) EXPECT_TRUE(battles::RoadPlayer().Fight(STAGE));
        // Needs at least one owned hero. Back at level 1, the same hero can be raised twelve times
        // each day.
        HeroModel& hero = *model().OwnedHeros.front();
        hero.Test_SetLevel(1);  // there is always somebody to train
        for (int level = 0; level < 12; ++level) player<HeroController>().UpgradeHeroLevel(hero, false);
        // Sold until none is left, so that a season's daily finds never fill the bag.
        while (!model().OwnedGears.empty())
            (void)player<GearSales>().SellGear(model().OwnedGears.front()->InstanceID);
        const auto gear = player<GearController>().FindGearModelWithEquipped(
            player<GearController>().ObtainGearModel_Guid(11000103));
        for (int level = 0; level < 8; ++level) player<GearUpgrades>().UpdateGearLevel(gear, false);
        for (int battle = 0; battle < 3; ++battle)
            MessageCenter::SendMessage(TypableMessage(MessageType::Battle_PVP_ResultWin));
        player<Wallet>().SpendCurrency(CurrencyType::COIN, 25'000, true);
        player<Wallet>().SpendCurrency(CurrencyType::STAMINA, 20, true);
    }
    // All that he can claim of this kind; each twice, as a second tap does.
    static int ClaimAll(int32_t kind) {
        int claimed = 0;
        for (const auto& quest : quests().GetListedQuests(kind)) {
            // The state is read at each quest's turn, so one that an earlier claim completes still
            // counts if it comes later in the list.
            if (quest->State() != QuestModel::QuestState::Submitable) continue;
            // Counts quests, not taps or payments. Whether the second tap paid again shows in the
            // points that the test compares.
            ++claimed;
            for (int tap = 0; tap < 2; ++tap)
                MessageCenter::SendMessage(
                    TypableMessage(MessageType::View_Quest_OnClickSubmit).Add("QuestID", quest->ID()));
        }
        return claimed;
    }
    void SleepUntilMorning() {
        const DateTime now = DateTime::UtcNow();
        // Stops a minute before eight on the next day and lets that minute play. From 8:30 this is
        // 23.5 hours, or 84600 seconds: 84540 are skipped and 60 are lived through.
        device.Advance((now.Date().AddDays(1).AddHours(8) - now).TotalSeconds() - 60);
        Play(60);  // the change of the day is told
    }
};

TEST_F(WholeSeasonTest, QuestsLeadToTheTopDaysBeforeTheEnd) {
    ASSERT_TRUE(player<PassController>().IsValid());
    const int32_t season = pass().SeasonId;
    // Stays 0 if the top is never reached, which then fails the check for the earliest day.
    int dayOfTop = 0;
    for (int day = 1; day <= DAYS; ++day) {
        const int32_t before = pass().Point;
        LiveOneDay();
        EXPECT_GE(ClaimAll(QuestKind::DAILY_QUEST), 6) << day;
        EXPECT_EQ(ClaimAll(QuestKind::PASS_DAILY_QUEST), 5) << day;
        const int weekly = ClaimAll(QuestKind::PASS_WEEKLY_QUEST);
        // Five daily quests of 17 points make 85, and each weekly one adds 70: with two of those
        // the day brings 225. At the top level this sum is no longer asked for.
        if (pass().Level() < PassDefines::MAX_LEVEL)
            EXPECT_EQ(pass().Point - before, 5 * 17 + weekly * 70) << "each pays once";
        if (dayOfTop == 0 && pass().Level() >= PassDefines::MAX_LEVEL) dayOfTop = day;
        EXPECT_EQ(ClaimAll(QuestKind::PASS_DAILY_QUEST), 0);
        if (day % 10 == 0) SignIn();  // a new start in between changes nothing
        // Each sign-in in this test is followed by this, as in SetUp, so that the next day's walk
        // is counted again.
        if (day % 10 == 0) StartCounting();
        SleepUntilMorning();
    }
    // 57 mornings after 1 January it is 27 February, and two more lead to 1 March, when the next
    // season must have begun with no points.
    for (int day = 0; day < 2; ++day) SleepUntilMorning();  // the days between two seasons
    EXPECT_GT(dayOfTop, DAYS / 2);
    // He reaches the top on day 52 at the latest, and by the check before this not until day 29.
    EXPECT_LE(dayOfTop, DAYS - 5);
    EXPECT_EQ(pass().SeasonId, season + 1);
    EXPECT_EQ(pass().Point, 0);
}

}  // namespace
}  // namespace game
