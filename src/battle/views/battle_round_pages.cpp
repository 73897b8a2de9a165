#include "app/localization_service.h"
#include "app/message_center.h"
#include "app/string_custom_format.h"
#include "battle/actor_defines.h"
#include "battle/battle_controller.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/modes/battle_model.h"
#include "battle/page_paths.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"

namespace game {

// Above the field: the round, and how many fight on either side or how many waves are left.
class BattleRoundPage : public BasePage {
  public:
    void OnActivate() override {
        BasePage::OnActivate();
        MessageCenter::AddListener(MessageType::View_Battle_CircleStart,
                                   MessageEvent::To<&BattleRoundPage::OnCircleStart>(this));
        MessageCenter::AddListener(MessageType::View_Battle_IntroduceRound,
                                   MessageEvent::To<&BattleRoundPage::OnIntroduce>(this));
        MessageCenter::AddListener(MessageType::View_Battle_SelectSkill,
                                   MessageEvent::To<&BattleRoundPage::OnSelectSkill>(this));
        MessageCenter::AddListener(MessageType::View_Battle_SendSkillToBackground,
                                   MessageEvent::To<&BattleRoundPage::OnSkillSelected>(this));
        if (auto* read = FindPart<ButtonCom>(INTRODUCTION))
            read->GetOnClick().Add(
                engine::Delegate<void()>::To<&BattleRoundPage::OnClickRoundIntroduce>(this));
        if (const auto& battle = BattleModel::Current())
            Show(1, battle->GetUserRoundContentInfo(), battle->GetEnemyRoundContentInfo());
    }
    void OnDeactivate() override {
        BasePage::OnDeactivate();
        MessageCenter::RemoveListener(this);
        if (auto* read = root()->Find<ButtonCom>(INTRODUCTION)) read->GetOnClick().RemoveAll();
    }

  private:
    static constexpr const char *INTRODUCTION = "backImage", *HINT = "hint";

    // What belongs together is read together; a touch anywhere goes on.
    void OnIntroduce(Message& message) {
        const auto* command = message.Get<const BattleIntroduceCommand*>(ActorDefines::COMMAND_ID);
        engine::Node* back = FindPart(INTRODUCTION);
        auto* text = back ? back->Find<engine::Text>("card/Text") : nullptr;
        if (!command || !text) return;
        text->SetText(back->IsActive() ? text->GetText() + "\n\n" + command->desc : command->desc);
        back->SetActive(true);
    }
    void OnClickRoundIntroduce() {
        if (engine::Node* back = FindPart(INTRODUCTION)) back->SetActive(false);
        if (BattleController* controller = BattleController::GetActiveBattleController())
            controller->OnContinueBattleAfterIntroduceComplete();
    }

    void OnSelectSkill(Message&) { ShowHint(true); }
    void OnSkillSelected(Message&) { ShowHint(false); }
    void ShowHint(bool isShown) {
        if (engine::Node* hint = FindPart(HINT)) hint->SetActive(isShown);
    }

    void OnCircleStart(Message& message) {
        Show(message.Get<int32_t>(ActorDefines::ROUND_INDEX) + 1,
             message.Get<std::string>(ActorDefines::USER_ROUND_INFO),
             message.Get<std::string>(ActorDefines::ENEMY_ROUND_INFO));
    }
    void Show(int32_t round, const std::string& user, const std::string& enemy) {
        const std::string text = LocalizationService::Instance().Get("pve.battle.disposeInfo");
        if (auto* shown = FindPart<engine::Text>("top/round"))
            shown->SetText(StringCustomFormat::CustomFormat(text, round));
        if (auto* shown = FindPart<engine::Text>("top/user/Text")) shown->SetText(user);
        if (auto* shown = FindPart<engine::Text>("top/enemy/Text")) shown->SetText(enemy);
    }
};

class PVERoundBattlePage : public BattleRoundPage {
  public:
    std::string GetPagePath() const override { return PagePaths::PVERoundBattle; }
};
class PVPRoundBattlePage : public BattleRoundPage {
  public:
    std::string GetPagePath() const override { return PagePaths::PVPRoundBattle; }
};

// The pages that only hold the buttons.
class PVEBattlePage : public BasePage {
  public:
    std::string GetPagePath() const override { return PagePaths::PVEBattle; }
};
class PVPBattlePage : public BasePage {
  public:
    std::string GetPagePath() const override { return PagePaths::PVPBattle; }
};

static const engine::RegisterComponent s_pveRound =
    engine::ComponentFields<PVERoundBattlePage>("PVERoundBattlePage");
static const engine::RegisterComponent s_pvpRound =
    engine::ComponentFields<PVPRoundBattlePage>("PVPRoundBattlePage");
static const engine::RegisterComponent s_pve = engine::ComponentFields<PVEBattlePage>("PVEBattlePage");
static const engine::RegisterComponent s_pvp = engine::ComponentFields<PVPBattlePage>("PVPBattlePage");

}  // namespace game
