#include "battle/modes/test_battle_model.h"
#include "battle/page_paths.h"
#include "battles/tables.h"
#include "tests/battle/silent_field.h"
#include "tests/ui/page_fixture.h"
#include "tutorial/battle_lessons.h"
#include "tutorial/page_paths.h"
#include "ui/buttons/button_com.h"

namespace game {
namespace {

// The hand above a battle that waits to begin, with the battle's own buttons below it.
class BattleTutorialPageTest : public PagesTest {
  protected:
    void SetUp() override {
        PagesTest::SetUp();
        battles::UseTables("content/tables");
        controller.emplace();
        controller->Start(std::make_shared<TestBattleModel>(0));
        field.emplace(engine, *controller);
    }
    static bool IsOpen() { return PageManager::IsPageOpened(PagePaths::BattleTutorial); }
    void PointAtAutoButton() {
        ItemMap parameters;
        parameters.Set(BattleLesson::IS_AUTO, true);
        PageManager::OpenPage(PagePaths::BattleTutorial, parameters, true);
        RunFrames(2);
    }

    std::optional<BattleController> controller;
    std::optional<SilentField> field;
};

TEST_F(BattleTutorialPageTest, TheBattleGoesOnWhenTheButtonIsPressed) {
    BasePage* buttons = PageManager::OpenPage(PagePaths::PVEBattle, {}, true);
    PointAtAutoButton();
    ASSERT_TRUE(IsOpen());
    RunSeconds(30);
    EXPECT_TRUE(field->seen.empty()) << "it waits";
    const auto* button = Part<ButtonCom>(buttons, "buttons/AutoButton");
    Click(button);
    EXPECT_FALSE(IsOpen());
    EXPECT_TRUE(field->PlayToTheEnd());
}

TEST_F(BattleTutorialPageTest, WithoutTheButtonItClosesAtOnce) {
    PointAtAutoButton();
    EXPECT_FALSE(IsOpen());
}

TEST_F(BattleTutorialPageTest, PointsAtAFighterUntilOneIsChosen) {
    engine::Node* fighter = PageManager::uiRoot()->CreateChild("fighter");
    fighter->GiveRect();
    ItemMap parameters;
    parameters.Set(BattleLesson::TARGET, engine::Ref<engine::Node>(fighter));
    PageManager::OpenPage(PagePaths::BattleTutorial, parameters, true);
    RunFrames(2);
    EXPECT_TRUE(IsOpen());
    MessageCenter::SendMessage(TypableMessage(MessageType::View_Battle_SendSkillToBackground));
    EXPECT_FALSE(IsOpen());
    EXPECT_TRUE(field->seen.empty()) << "the battle goes its own way";
}

}  // namespace
}  // namespace game
