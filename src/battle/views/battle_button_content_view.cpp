#include "battle/views/battle_button_content_view.h"

#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "battle/battle_controller.h"
#include "battle/modes/battle_model.h"
#include "battle/modes/dark_rush_battle_model.h"
#include "battle/page_paths.h"
#include "darkrush/dark_rush_controller.h"
#include "darkrush/views/dark_rush_rule_desc.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/feature_gates.h"
#include "player/flag_model.h"
#include "player/stored_feature.h"
#include "player/user_model.h"
#include "proto/darkrush_config.pb.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/buttons/button_com.h"
#include "ui/page_manager.h"
#include "ui/tips/held_tip.h"
#include "ui/tips/tiny_tips_page.h"
#include "ui/tips/tool_tips_page.h"

namespace game {
namespace {

constexpr const char *SPEED = "SpeedButton", *AUTO = "AutoButton", *CLOSE = "CloseButton",
                     *RULE = "RuleButton";
constexpr int ABOVE_BATTLE = 25;

BattleModel* Battle() { return BattleModel::Current().get(); }

}  // namespace

void BattleButtonContentView::OnActivate() {
    BaseView::OnActivate();
    BindClick(SPEED, engine::Delegate<void()>::To<&BattleButtonContentView::OnClickAddSpeed>(this));
    BindClick(AUTO, engine::Delegate<void()>::To<&BattleButtonContentView::OnClickedAutoButton>(this));
    if (GetNode().Find(CLOSE)) {  // nobody gives up in a tournament
        BindClick(CLOSE, engine::Delegate<void()>::To<&BattleButtonContentView::OnClickClose>(this));
        BindClick(RULE, engine::Delegate<void()>::To<&BattleButtonContentView::OnClickedRuleButton>(this));
    }
    Listen<&BattleButtonContentView::OnSelectSkill>(MessageType::View_Battle_SelectSkill);
    Listen<&BattleButtonContentView::OnSkillSelected>(MessageType::View_Battle_SendSkillToBackground);
    UpdateContents();
}

void BattleButtonContentView::SetInteractable(bool isInteractable) {
    for (const char* path : {SPEED, AUTO, CLOSE, RULE})
        if (auto* button = GetNode().Find<ButtonCom>(path)) button->SetInteractable(isInteractable);
}

void BattleButtonContentView::UpdateContents() {
    OnRefreshSpeedValue();
    UpdateAutoContent();
    ShowDarkBuff();
    if (!AppState::CurrentUserContext()) return;  // a test battle shows all
    const FeatureGates& gates = player<FeatureGates>();
    if (engine::Node* button = GetNode().Find(AUTO)) {
        button->SetActive(gates.IsFunctionOpen_AutoBattle());
        // It stands in the corner as long as there is no speed to choose.
        if (const engine::Node* speed = GetNode().Find(SPEED); speed && !speed->IsActive())
            button->SetAnchoredPosition(speed->GetAnchoredPosition());
    }
    ShowPart(CLOSE, gates.IsFunctionOpen_QuitBattle());
    ShowPart(RULE, gates.IsFunctionOpen_HelpBattle());
}

void BattleButtonContentView::OnRefreshSpeedValue() {
    engine::Node* button = GetNode().Find(SPEED);
    if (!button || !Battle()) return;
    button->SetActive(!AppState::CurrentUserContext() || player<FeatureGates>().IsFunctionOpen_SpeedChange());
    const bool isDouble = Battle()->speedValue == SpeedFlag::Double;
    if (auto* text = button->Find<engine::Text>("speedText"))
        text->SetText(IsTournament() ? (isDouble ? "x2" : "x1")
                                     : GetText(isDouble ? "pve.battle.speedNormal" : "pve.battle.speedUp"));
    if (auto* icon = button->Find<engine::Image>("Image"))
        icon->SetSprite(SpriteCache::GetSprite(isDouble ? "icon_speed_01" : "icon_speed_02"));
}

void BattleButtonContentView::UpdateAutoContent() {
    engine::Node* button = GetNode().Find(AUTO);
    if (!button || !Battle()) return;
    if (auto* text = button->Find<engine::Text>("text"))
        text->SetText(GetText(Battle()->isAuto ? "pve.battle.notAuto" : "pve.battle.auto"));
    if (auto* icon = button->Find<engine::Image>("Image"))
        icon->SetSprite(SpriteCache::GetSprite(Battle()->isAuto ? "icon_auto_01" : "icon_auto_02"));
}

// Tells what it does while it is held.
void BattleButtonContentView::ShowDarkBuff() {
    auto* button = GetNode().Find<ButtonCom>("DarkRushButton");
    if (!button) return;
    const auto* rush = dynamic_cast<const DarkRushBattleModel*>(Battle());
    button->GetNode().SetActive(rush);
    const auto* buff = rush ? rush->blackBuffConfig() : nullptr;
    if (auto* icon = button->GetNode().Find<engine::Image>("buffIcon"); icon && buff)
        icon->SetSprite(SpriteCache::GetSprite(buff->blackbufficonname()));
    if (auto* text = button->GetNode().Find<engine::Text>("Text")) text->SetText(GetText("blackbuff.name"));
    if (buff)
        ShowTipWhileHeld(*button, [buff](const engine::PointerEvent& event) {
            ToolTipsPage::ShowTips(GetText("blackbuff.name"),
                                   DarkRushController::GetBlackBuffDesc(buff->blackbuffid()), event.position,
                                   false, true);
        });
}

// ----------------------------------------------------------------------------------------------------- taps

void BattleButtonContentView::OnClickAddSpeed() {
    if (!Battle()) return;
    using Speed = SpeedFlag;
    Battle()->ChangeSpeedValue(Battle()->speedValue == Speed::Double ? Speed::Origin : Speed::Double);
    OnRefreshSpeedValue();
}

void BattleButtonContentView::OnClickedAutoButton() {
    if (!Battle()) return;
    if (IsTournament()) return TinyTipsPage::ShowTips(ABOVE_BATTLE, GetText("pve.battle.autoDisable"));
    Battle()->isAuto = !Battle()->isAuto;
    if (UserContext* user = AppState::CurrentUserContext()) {
        user->model().flagModel.isOpenAutoBattle = Battle()->isAuto;
        STORED_FLAGS.save(user->model());
    }
    UpdateAutoContent();
}

void BattleButtonContentView::OnClickClose() {
    if (BattleController* controller = BattleController::GetActiveBattleController())
        controller->SendFailedMessage();
}

// The dark rush has rules of its own.
void BattleButtonContentView::OnClickedRuleButton() {
    if (Battle() && Battle()->type == BattleType::DarkRush) {
        BaseAlert::ShowAlert(DarkRushRuleDesc::GenAlertPageModel(), AlertTagIdentifies::DARK_RUSH_INFO, true);
        return;
    }
    PageManager::OpenPage(PagePaths::BattleRule, UiParams(), true);
}

static const engine::RegisterComponent s_pVEBattleButtonContentView =
    engine::ComponentFields<PVEBattleButtonContentView>("PVEBattleButtonContentView");
static const engine::RegisterComponent s_pVPBattleButtonContentView =
    engine::ComponentFields<PVPBattleButtonContentView>("PVPBattleButtonContentView");

}  // namespace game
