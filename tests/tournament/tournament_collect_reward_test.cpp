#include "gear/gear_controller.h"
#include "store/page_paths.h"
#include "tests/heroes/heroes_fixture.h"
#include "tests/ui/pages_fixture.h"
#include "tournament/season_models.h"

namespace game {
namespace {

constexpr int32_t FIRST = 31000303, OTHER = 41000303;

class TournamentCollectRewardTest : public PagesFixture<HeroesFixture> {
  protected:
    // The first piece is his, as after a purchase; then the chest springs open.
    void Open() {
        const std::string boxed = player<GearController>().ObtainGearModel_Guid(FIRST);
        ASSERT_FALSE(boxed.empty());
        UiParams params;
        params.Set("collectReward", TournamentCollectRewardModel{boxed, FIRST, {FIRST, OTHER}});
        page.Open(params);
        ASSERT_TRUE(page.IsOpen());
        for (int frame = 0; frame < 100 && !IsShown("icons/item_0"); ++frame) engine.Frame(0.05);
    }
    bool IsShown(const std::string& part) const { return page.IsShown("content/" + part); }
    void Press(const std::string& button) const { page.Tap("content/" + button); }
    static std::pair<int, int> CountGear() {
        const GearController& gears = player<GearController>();
        return {gears.FindGearNumByConfigId(FIRST), gears.FindGearNumByConfigId(OTHER)};
    }

    const PageOnScreen page{engine, PagePaths::TournamentCollectReward};
};

TEST_F(TournamentCollectRewardTest, ExchangesThePieceOnlyWhenTheChoiceIsConfirmed) {
    Open();
    EXPECT_TRUE(IsShown("icons/item_1"));
    EXPECT_FALSE(IsShown("icons/item_2"));
    EXPECT_FALSE(IsShown("icons/item_0/owned")) << "he had none before";
    Press("icons/item_1/getButton");
    EXPECT_FALSE(IsShown("icons/item_1"));
    EXPECT_FALSE(IsShown("icons/item_0/getButton"));
    Press("Bottom/cancel");
    EXPECT_TRUE(IsShown("icons/item_1"));
    EXPECT_EQ(CountGear(), std::pair(1, 0));
    Press("icons/item_1/getButton");
    Press("Bottom/sure");
    EXPECT_EQ(CountGear(), std::pair(0, 1));
    EXPECT_FALSE(page.IsOpen());
    SignIn();
    EXPECT_EQ(CountGear(), std::pair(0, 1)) << "saved at once";
}

TEST_F(TournamentCollectRewardTest, ClosesWhenThereIsNothingToChoose) {
    page.Open();
    EXPECT_FALSE(page.IsOpen());
}

}  // namespace
}  // namespace game
