/*
 * Checks what two pages show for a given state of the player: the rows of the quest page and the
 * progress bar of the pass page. Each fixture writes its config tables in its constructor, ahead
 * of the test's body. A test then brings the player into a state, enters the page through the
 * door, lets it rest and looks at named parts of it.
 */
#include "home/door.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "quests/page_paths.h"
#include "quests/quest_controller.h"
#include "quests/quest_model.h"
#include "tests/ui/pages_fixture.h"

namespace game {
namespace {

class QuestPagesTest : public PagesFixture<PlayerFixture> {
  protected:
    // Three daily quests: to spend 100, 200 and 300 coins.
    QuestPagesTest() {
        tables.Write("PBQuestConfig",
                     "QuestID,QuestTypeID,MinPlayerLevel,MaxPlayerLevel,QuestConditionType,QuestParameterA,"
                     "HideQuest,QuestRewardCurrencyIDs,QuestRewardCurrencyNum\n"
                     "2101,2,1,99,25,100,1,1,5\n2102,2,1,99,25,200,1,1,5\n2103,2,1,99,25,300,1,1,5\n");
    }
    // What a row offers: "claim", "progress" or "finish".
    std::string ReadState(int row) const {
        const std::string state = fmt::format(
            "content/tabview/TabBarViewController/Contents/content_1/CollectionView/Viewport/Content/"
            "Cell_{}/info/state/",
            row);
        std::string shown;
        // The first pair names its type, from which the two braced ones get theirs. Words are
        // joined, so a row that shows two parts at once gives "claimprogress" and fails, and one
        // that shows none gives an empty text.
        for (const auto& [part, meaning] :
             {std::pair("completeButton", "claim"), {"progress", "progress"}, {"finish", "finish"}})
            if (page.IsShown(state + part)) shown += meaning;
        return shown;
    }

    const PageOnScreen page{engine, PagePaths::QuestDetail};
};

TEST_F(QuestPagesTest, OnlyWhatIsDoneCanBeClaimedAndOnlyOnce) {
    model().SetLevel(10);
    Keep();
    player<Wallet>().EarnCurrency(CurrencyType::COIN, 200, true);
    player<Wallet>().SpendCurrency(CurrencyType::COIN, 200, true);
    // The 200 coins complete 2101 and 2102 and leave 2103 at 200 of 300. With 2101 finished here,
    // the rows come as 2102, 2103, 2101: a finished quest sinks to the end.
    player<QuestController>().FinishQuest(QuestCondition::SPEND_COIN, 2101);
    Door::Enter(Place::Quests);
    page.Rest(10);
    EXPECT_EQ(ReadState(1), "claim");
    EXPECT_EQ(ReadState(2), "progress");
    EXPECT_EQ(ReadState(3), "finish");
}

class PassPageTest : public PagesFixture<PlayerFixture> {
  protected:
    PassPageTest() {
        tables.Write("PBSeasonpassConfig",
                     "SeasonpassID,StartTime,EndTime,RewardGroupIDs\n1,2000-01-01,2100-01-01,1|1|1\n");
        tables.Write("PBSeasonpassRewardConfig",
                     "RewardID,RewardGroupID,BaseRewardsType,BaseRerwarID,BaseRewardNum\n1,1,1,4,10\n");
        SignIn();
        model().SetLevel(30);
        // Saved before the second sign-in, which is to find level 30 in the stored model.
        SaveUserModelOnly(model());
        SignIn();
    }

    const PageOnScreen page{engine, PagePaths::Pass};
};

TEST_F(PassPageTest, TheLadderShowsThePointsBeforeTheFirstLevel) {
    const char* const filled =
        "content/tabview/TabBarViewController/Contents/content_1/CollectionView/Viewport/Content/Cell_1/"
        "progress/bar";
    Door::Enter(Place::Pass);
    page.Rest(10);
    EXPECT_FALSE(page.IsShown(filled));
    player<Wallet>().EarnCurrency(CurrencyType::PASS_POINT, 30, true);
    page.Rest(10);
    EXPECT_TRUE(page.IsShown(filled));
}

}  // namespace
}  // namespace game
