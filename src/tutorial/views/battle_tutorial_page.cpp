#include "battle/battle_controller.h"
#include "battle/page_paths.h"
#include "engine/scene/component_type.h"
#include "tutorial/battle_lessons.h"
#include "tutorial/page_paths.h"
#include "tutorial/views/pointing_hand.h"
#include "tutorial/views/tutorial_page.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"
#include "ui/page_manager.h"

namespace game {

// A hand that points into a battle: at whom a skill may hit, or at the button that lets the battle go by
// itself. Everything below it can be touched.
class BattleTutorialPage : public BasePage {
  public:
    std::string GetPagePath() const override { return PagePaths::BattleTutorial; }

    void OnActivate() override {
        BasePage::OnActivate();
        Listen<&BattleTutorialPage::OnChosen>(MessageType::View_Battle_SendSkillToBackground);
        Listen<&BattleTutorialPage::OnFightComplete>(MessageType::Battle_FightComplete);
    }

    // Without anything to point at, it closes at once; whoever has opened it goes on.
    void SetParams(const UiParams& uiParams) override {
        BasePage::SetParams(uiParams);
        m_isAuto = uiParams.Get<bool>(BattleLesson::IS_AUTO);
        m_target = uiParams.Get<engine::Ref<engine::Node>>(BattleLesson::TARGET);
        if (m_isAuto) m_target = FindAutoButton();
        if (!m_target) return PageManager::ClosePage(PagePaths::BattleTutorial);
        if (auto* button = m_isAuto ? m_target->Get<ButtonCom>() : nullptr)
            button->GetOnClick().Add(engine::Delegate<void()>::To<&BattleTutorialPage::End>(this));
    }

    void LateFrameMe() override {
        if (auto* hand = m_target ? FindPart<PointingHand>("Pointer") : nullptr)
            hand->PointAt(GetScreenArea(*m_target));
    }

  private:
    static engine::Ref<engine::Node> FindAutoButton() {
        BasePage* buttons = PageManager::GetPage(PagePaths::PVEBattle);
        std::vector<ButtonCom*> found;
        if (buttons) buttons->GetNode().CollectBelow(found);
        for (const ButtonCom* button : found)
            if (button->GetNode().GetName() == "AutoButton") return engine::Ref(&button->GetNode());
        return {};
    }

    // The battle goes on once, however often the button is pressed later.
    void End() {
        PageManager::ClosePage(PagePaths::BattleTutorial);
        BattleController* controller = BattleController::GetActiveBattleController();
        if (std::exchange(m_isAuto, false) && controller)
            controller->OnContinueBattleAfterIntroduceComplete();
    }
    void OnChosen(Message&) {
        if (!m_isAuto) End();
    }
    void OnFightComplete(Message&) {
        m_isAuto = false;
        End();
    }

    engine::Ref<engine::Node> m_target;
    bool m_isAuto = false;
};

static const engine::RegisterComponent s_battleTutorialPage =
    engine::ComponentFields<BattleTutorialPage>("BattleTutorialPage");

}  // namespace game
