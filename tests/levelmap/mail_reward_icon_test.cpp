#include "levelmap/views/mail_reward_icon.h"

#include "engine/input/pointer.h"
#include "engine/scene/template.h"
#include "engine/ui/text.h"
#include "player/rewards.h"
#include "proto/gear_config.pb.h"
#include "storage/config_access.h"
#include "tests/ui/page_fixture.h"
#include "ui/buttons/button_com.h"

namespace game {
namespace {

class MailRewardIconTest : public PagesTest {
  protected:
    void SetUp() override {
        PagesTest::SetUp();
        engine::Node* page = engine::Node::Create("page");
        page->GiveRect();
        icon = PackedAssets::LoadTemplate("ab_ui.ab", "MailRewardIcon")->Instantiate(page);
    }
    void Show(const MailRewardModel& reward) {
        icon->Get<MailRewardIcon>()->Updatecontent(reward, true);
        RunFrames(2);
    }
    // The number of stars, and how far one is from the next.
    std::pair<int, float> GetStars() const {
        std::vector<float> places;
        const engine::Node* row = icon->Find("Stars");
        for (const auto& star : row->GetChildren())
            if (star->IsActiveInTree()) places.push_back(star->GetLocalPosition().x);
        return {int(places.size()), places.size() > 1 ? places[1] - places[0] : 0};
    }

    engine::Node* icon = nullptr;
};

TEST_F(MailRewardIconTest, ShowsHowManyOrHowGood) {
    Show({"4", RewardTypeIdentifies::CURRENCY_TYPE, 1500});
    EXPECT_EQ(icon->Find<engine::Text>("Count")->GetText(), "1.50K");
    EXPECT_EQ(GetStars().first, 0);

    int32_t withThreeStars = 0;
    for (const auto& gear : GetAllConfigs<Torvane::Game::PBGearConfig>())
        if (gear.gearstarlevel() == 3) withThreeStars = gear.gearid();
    Show({std::to_string(withThreeStars), RewardTypeIdentifies::GEAR_TYPE, 1});
    EXPECT_FALSE(icon->Find("Count")->IsActive());
    EXPECT_EQ(GetStars(), std::pair(3, 34.0f));

    Show({"what the tables don't know", RewardTypeIdentifies::HERO_TYPE, 1});
    EXPECT_EQ(GetStars().first, 0);
}

TEST_F(MailRewardIconTest, ExplainsItselfWhileItIsHeld) {
    Show({"11000003", RewardTypeIdentifies::GEAR_TYPE, 1});
    engine::PointerEvent event;
    icon->Get<ButtonCom>()->OnPointerDown(event);
    EXPECT_TRUE(PageManager::IsPageOpened(PagePaths::ToolTips));
    icon->Get<ButtonCom>()->OnPointerUp(event);
    RunFrames(2);
    EXPECT_FALSE(PageManager::IsPageOpened(PagePaths::ToolTips));
}

}  // namespace
}  // namespace game
