#include "gear/gear_controller.h"
#include "store/page_paths.h"
#include "tests/heroes/hero_pages_fixture.h"
#include "tournament/season_models.h"
#include "ui/buttons/common_button.h"

namespace game {
namespace {

constexpr int32_t FIRST = 31000303, OTHER = 41000303;

class TournamentCollectRewardTest : public HeroPagesFixture {
  protected:
    // The first piece is his, as after a purchase; then the chest springs open.
    void Open() {
        const std::string boxed = player<GearController>().ObtainGearModel_Guid(FIRST);
        ASSERT_FALSE(boxed.empty());
        UiParams params;
        params.Set("collectReward", TournamentCollectRewardModel{boxed, FIRST, {FIRST, OTHER}});
        ASSERT_TRUE(PageManager::OpenPage(PagePaths::TournamentCollectReward, params));
        for (int frame = 0; frame < 100 && !IsShown("icons/item_0"); ++frame) engine.Frame(0.05);
    }
    static engine::Node* Part(const std::string& path) {
        return PageManager::GetPage(PagePaths::TournamentCollectReward)->root()->Find("content/" + path);
    }
    static bool IsShown(const std::string& path) { return Part(path)->IsActive(); }
    void Press(const std::string& path) {
        Part(path)->Get<CommonButton>()->OnClick().Invoke();
        engine.Frame(0.02);
    }
    static std::pair<int, int> CountGear() {
        const GearController& gears = player<GearController>();
        return {gears.FindGearNumByConfigId(FIRST), gears.FindGearNumByConfigId(OTHER)};
    }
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
    EXPECT_FALSE(PageManager::IsPageOpened(PagePaths::TournamentCollectReward));
    SignIn();
    EXPECT_EQ(CountGear(), std::pair(0, 1)) << "saved at once";
}

TEST_F(TournamentCollectRewardTest, ClosesWhenThereIsNothingToChoose) {
    PageManager::OpenPage(PagePaths::TournamentCollectReward, UiParams());
    for (int frame = 0; frame < 3; ++frame) engine.Frame(0.02);
    EXPECT_FALSE(PageManager::IsPageOpened(PagePaths::TournamentCollectReward));
}

}  // namespace
}  // namespace game
