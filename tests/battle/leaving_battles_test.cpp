#include "battle/modes/test_battle_model.h"
#include "battle/page_paths.h"
#include "battles/tables.h"
#include "tests/battle/silent_field.h"
#include "tests/ui/page_fixture.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/back_key.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"

namespace game {
namespace {

class LeavingBattles : public PagesTest {
  protected:
    void SetUp() override {
        PagesTest::SetUp();
        battles::UseTables("content/tables");
    }
    // The phone's back key, and then a button of the box that it opens.
    void PressBackKeyAnd(const std::string& button) {
        const std::string path = "frame/content/MessageBox_TwoButton(Clone)/content/bar/" + button;
        ASSERT_TRUE(BackKey::Press(PagePaths::PVEBattleLevel));
        EXPECT_TRUE(BattleModel::Current()->isPause);
        Click(Part<CommonButton>(GetAlert(AlertTagIdentifies::MESSAGE_BOX), path.c_str())->priceButton());
        EXPECT_FALSE(GetAlert(AlertTagIdentifies::MESSAGE_BOX));
    }
};

TEST_F(LeavingBattles, LosesThem) {
    BattleController controller;
    controller.Start(std::make_shared<TestBattleModel>(0));
    SilentField field(engine, controller);
    field.Begin();
    PressBackKeyAnd("leftButton");
    EXPECT_FALSE(BattleModel::Current()->isPause || BattleModel::Current()->isFinish);
    PressBackKeyAnd("rightButton");
    EXPECT_TRUE(BattleModel::Current()->isFinish);
}

}  // namespace
}  // namespace game
