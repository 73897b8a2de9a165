/*
 * Checks when a badge dot is visible: a rule decides for dots of its type, and a dot without a
 * rule is placed by its owner. Both rules are fixture members and answer from the shared flag
 * isWaiting. Flipping the flag does not move a dot by itself. A test then has to send
 * View_UpdateBadge with the dot's type, or switch the dot off and on, before the rule is asked
 * again.
 */
#include "app/app_state.h"
#include "app/badge_rule.h"
#include "assets/view_item_type.h"
#include "player/user_context.h"
#include "tests/own_folder.h"
#include "tests/ui/page_fixture.h"
#include "ui/badges/badge_component_view.h"
#include "ui/badges/badge_types.h"

namespace game {
namespace {

// Types without a rule of their own borrow one here.
constexpr BadgeType PLAIN = BadgeType::Home_Button_Forum, BY_HERO = BadgeType::Equipment_Tab_Starup;

class BadgesTest : public PagesTest {
  protected:
    void SetUp() override {
        PagesTest::SetUp();
        device.facts.cacheFolder = own.path;  // errors are reported there while somebody plays
        AppState::SetCurrentUserContext(std::make_unique<UserContext>("player"));
    }
    void TearDown() override {
        // The user context is static state, so it is cleared here, or the next test would start
        // with somebody playing.
        AppState::SetCurrentUserContext(nullptr);
        PagesTest::TearDown();
    }

    BadgeComponentView& AddBadge(BadgeType type, int userData = 0) {
        engine::Node* node = engine::Node::Create("button");
        node->GiveRect();
        // Type and number are set while the node is off, because the dot asks its rule on becoming
        // active and must know both by then.
        node->SetActive(false);
        auto* badge = node->Add<BadgeComponentView>();
        badge->SetType(type);
        badge->userData = userData;
        node->SetActive(true);
        return *badge;
    }
    static bool IsShown(const BadgeComponentView& badge) { return badge.GetNode().Find("badge")->IsActive(); }
    static void Tell(BadgeType type, int hero = 0) {
        MessageCenter::SendMessage(
            TypableMessage(MessageType::View_UpdateBadge).Add("BadgeType", type).Add("Hero", hero));
    }

    const OwnFolder own;
    bool isWaiting = true;
    const BadgeRule plain{PLAIN, [this] { return isWaiting; }};
    // An empty Answer leaves the dot as it was. On appearing there is no message to compare, hence
    // the null check first.
    const BadgeRule byHero{BY_HERO, [this](const BadgeRule::Question& asked) -> BadgeRule::Answer {
                               if (!asked.message || asked.message->Get<int>("Hero") != asked.userData)
                                   return {};
                               return isWaiting;
                           }};
};

TEST_F(BadgesTest, ADotAsksItsRuleWhenItAppearsAndWhenItIsTold) {
    BadgeComponentView& badge = AddBadge(PLAIN);
    EXPECT_TRUE(IsShown(badge));
    isWaiting = false;
    Tell(BadgeType::Home_Button_Email);
    EXPECT_TRUE(IsShown(badge)) << "meant for others";
    Tell(PLAIN);
    EXPECT_FALSE(IsShown(badge));
    isWaiting = true;
    badge.SetActive(false);
    Tell(PLAIN);
    EXPECT_FALSE(IsShown(badge)) << "nobody looks at it";
    badge.SetActive(true);
    EXPECT_TRUE(IsShown(badge));
}

TEST_F(BadgesTest, ADotOfOneThingKeepsWhatOthersAreTold) {
    const BadgeComponentView &five = AddBadge(BY_HERO, 5), &seven = AddBadge(BY_HERO, 7);
    // Both dots start hidden, as no message came with their appearance. Hero 5 matches only the
    // first, which gets true; the second gets the empty answer and stays hidden.
    Tell(BY_HERO, 5);
    EXPECT_TRUE(IsShown(five));
    EXPECT_FALSE(IsShown(seven));
}

TEST_F(BadgesTest, WithoutARuleItsOwnerPlacesIt) {
    BadgeComponentView& badge = AddBadge(BadgeType::None);
    EXPECT_FALSE(IsShown(badge));
    badge.UpdateContent(BadgeShowType::Bg, 12, -8);
    EXPECT_TRUE(IsShown(badge));
    EXPECT_EQ(badge.GetNode().Find("badge")->GetAnchoredPosition(), engine::Vec2(12, -8));
    EXPECT_EQ(badge.GetNode().Find("badge/bg")->GetSize(), engine::Vec2(20, 20));
    EXPECT_EQ(BadgeTypes::GetBadgeType(ViewItemType::Mail), BadgeType::Home_Button_Email);
    EXPECT_EQ(BadgeTypes::GetBadgeType(ViewItemType::Achievement), BadgeType::None);
}

}  // namespace
}  // namespace game
