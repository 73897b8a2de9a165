#include "app/message.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "battle/actor_defines.h"
#include "battle/battle_controller.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/modes/battle_model.h"
#include "battle/page_paths.h"
#include "battle/views/floating_components.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "tournament/tournament_player_model.h"
#include "ui/base_page.h"

namespace game {

// Above the field: the round, and how both sides stand.
class BattleRoundPage : public BasePage {
  public:
    void OnActivate() override {
        BasePage::OnActivate();
        Listen<&BattleRoundPage::OnCircleStart>(MessageType::View_Battle_CircleStart);
        Listen<&BattleRoundPage::OnPrepared>(MessageType::Battle_FightPrepare);
        Listen<&BattleRoundPage::OnDecided>(
            MessageType::Battle_PVE_ResultWin, MessageType::Battle_PVE_ResultFailed,
            MessageType::Battle_PVP_ResultWin, MessageType::Battle_PVP_ResultFailed);
    }

  protected:
    void UpdateContent(int32_t roundIndex, const std::string& enemyInfo, const std::string& userInfo) {
        ShowText("disposeInfo/infoText", GetText("pve.battle.disposeInfo", roundIndex + 1));
        ShowText("userInfo/numberText", userInfo);
        ShowText("monsterInfo/numberText", enemyInfo);
    }
    void ShowText(const std::string& part, const std::string& text) {
        if (auto* shown = root()->Find<engine::Text>("levelContent/" + part)) shown->SetText(text);
    }

  private:
    static constexpr const char* DISPLAY = "levelContent";

    void OnCircleStart(Message& message) {
        UpdateContent(message.Get<int32_t>(ActorDefines::ROUND_INDEX),
                      message.Get<std::string>(ActorDefines::ENEMY_ROUND_INFO),
                      message.Get<std::string>(ActorDefines::USER_ROUND_INFO));
    }
    void OnPrepared(Message&) {
        ShowPart(DISPLAY, true);
        if (const auto& battle = BattleModel::Current())
            UpdateContent(battle->circleIndex, battle->GetEnemyRoundContentInfo(),
                          battle->GetUserRoundContentInfo());
    }
    // The stars of a victory need its room.
    void OnDecided(Message&) { ShowPart(DISPLAY, false); }
};

// In stages and the dark rush it also explains the rules, on the first stages where somebody needs it.
class PVERoundBattlePage : public BattleRoundPage {
  public:
    std::string GetPagePath() const override { return PagePaths::PVERoundBattle; }

    void OnActivate() override {
        BattleRoundPage::OnActivate();
        Listen<&PVERoundBattlePage::OnIntroduce>(MessageType::View_Battle_IntroduceRound);
        BindClick(BACK, engine::Delegate<void()>::To<&PVERoundBattlePage::OnClickRoundIntroduce>(this));
        ShowIntroduction(false);
    }

  private:
    static constexpr const char *BACK = "backImage", *BUBBLE = "highlightContent/introduce";

    void ShowIntroduction(bool isShown) {
        ShowPart(BACK, isShown);
        if (engine::Node* bubble = FindPart(BUBBLE); bubble && !isShown) bubble->SetActive(false);
    }
    // The display of rounds is explained here, fighters where they stand. A touch anywhere goes on.
    void OnIntroduce(Message& message) {
        const auto command = std::dynamic_pointer_cast<const BattleIntroduceCommand>(
            message.Get<std::shared_ptr<const IBaseCommand>>(ActorDefines::COMMAND_ID));
        if (!command) return;
        ShowIntroduction(true);
        auto* bubble = command->isRoundIntroduce() ? FindPart<IntroduceComponent>(BUBBLE) : nullptr;
        if (!bubble) return;
        bubble->GetNode().SetActive(true);
        bubble->UpdateContent(IntroduceArrowType::TopRight, command->desc);  // it hangs below
    }
    void OnClickRoundIntroduce() {
        ShowIntroduction(false);
        if (BattleController* controller = BattleController::GetActiveBattleController())
            controller->OnContinueBattleAfterIntroduceComplete();
    }
};

// In the tournament it names the players.
class PVPRoundBattlePage : public BattleRoundPage {
  public:
    std::string GetPagePath() const override { return PagePaths::PVPRoundBattle; }

    // "Self" and "Enemy", whom the test battle goes without.
    void SetParams(const UiParams& uiParams) override {
        BattleRoundPage::SetParams(uiParams);
        if (!uiParams.Has(ActorDefines::SELF)) return;
        ShowPlayer("userInfo", uiParams.Get<TournamentPlayerModel>(ActorDefines::SELF));
        ShowPlayer("monsterInfo", uiParams.Get<TournamentPlayerModel>(ActorDefines::ENEMY));
    }

  private:
    void ShowPlayer(const std::string& part, const TournamentPlayerModel& player) {
        ShowText(part + "/nameText", player.name);
        ShowText(part + "/power/powerText", player.power.ToString());
        auto* avatar = root()->Find<engine::Image>("levelContent/" + part + "/avator");
        const auto profile = player.profile.empty() ? nullptr : SpriteCache::GetSprite(player.profile);
        if (avatar && profile) avatar->SetSprite(profile);
    }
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

static const engine::RegisterComponent s_pVERoundBattlePage =
    engine::ComponentFields<PVERoundBattlePage>("PVERoundBattlePage");
static const engine::RegisterComponent s_pVPRoundBattlePage =
    engine::ComponentFields<PVPRoundBattlePage>("PVPRoundBattlePage");
static const engine::RegisterComponent s_pVEBattlePage =
    engine::ComponentFields<PVEBattlePage>("PVEBattlePage");
static const engine::RegisterComponent s_pVPBattlePage =
    engine::ComponentFields<PVPBattlePage>("PVPBattlePage");

}  // namespace game
