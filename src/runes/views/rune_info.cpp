#include "runes/views/rune_info.h"

#include "app/app_state.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/dialogs.h"
#include "player/stored_rows.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/runes_config.pb.h"
#include "runes/rune_model.h"
#include "runes/views/rune_profile_view.h"
#include "runes/views/rune_synthesis.h"
#include "storage/config_access.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/icons/item_touch.h"

namespace game {
namespace {

void Open(std::shared_ptr<RuneModel> rune, bool isOwn, bool isOverlay) {
    auto shown = std::make_shared<RuneInfoAlertModel>();
    shown->rune = std::move(rune);
    shown->isOwn = isOwn;
    const bool canGrow = isOwn && !shown->rune->ReachedMaxLevel();
    AlertPageModel alert{.title = GetText("rune.info.title"),
                         .range = {0, 0, 690, canGrow ? 660.0f : 540.0f}};
    alert.frameAnchorMin = {0.04f, 0.1f};
    alert.frameAnchorMax = {0.96f, 0.9f};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "RuneInfo";
    alert.model = shown;
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::RUNE_INFO, isOverlay);
}

}  // namespace

void RuneInfo::OpenAlert(std::shared_ptr<RuneModel> rune, bool isSocial) {
    Open(std::move(rune), !isSocial, isSocial);
}

void RuneInfo::OpenAlert(int32_t runeId, bool isOverlay) {
    if (GetConfig<Torvane::Game::PBGlyphConfig>(runeId))
        Open(std::make_shared<RuneModel>(runeId), false, isOverlay);
}

void RuneInfo::OnActivate() {
    BaseAlertComponent::OnActivate();
    Listen<&RuneInfo::OnRuneChanged>(MessageType::Model_Rune_ExpChange, MessageType::Model_Rune_LevelChange,
                                     MessageType::Model_Rune_LockSuccess);
    BindClick("lock", [this] { OnClickedLockButton(); });
    BindClick("mergeButton", [this] {
        if (const auto shown = GetModel<RuneInfoAlertModel>()) RuneSynthesis::OpenAlert(shown->rune);
    });
}

void RuneInfo::UpdateContents() {
    const auto shown = GetModel<RuneInfoAlertModel>();
    if (!shown || !shown->rune) return;
    const RuneModel& rune = *shown->rune;
    if (auto* profile = FindPart<RuneProfileView>("profile")) profile->UpdateContent(rune);
    SetText("mergeText", GetText("rune.info.offerExpDesc", rune.GetMaterialExp()));
    ShowPart("mergeButton", shown->isOwn && !rune.ReachedMaxLevel());
    ShowPart("lock", shown->isOwn);
    if (auto* icon = FindPart<engine::Image>("lock/icon"))
        icon->SetSprite(SpriteCache::GetButtonIconSprite(rune.lockStatus ? ViewItemType::Gear_Lock_State
                                                                         : ViewItemType::Gear_Unlock_State));
}

void RuneInfo::OnClickedLockButton() {
    const auto shown = GetModel<RuneInfoAlertModel>();
    if (!shown || !shown->isOwn) return;
    const auto rune = shown->rune;
    rune->lockStatus = !rune->lockStatus;
    ShowTips(rune->lockStatus ? "rune.tips.lockSuccess" : "rune.tips.unlockSuccess");
    SaveRow(AppState::CurrentUserContext()->model(), *rune);
    MessageCenter::SendMessage(
        TypableMessage(MessageType::Model_Rune_LockSuccess, this).Add(Identifies::RUNE_MODEL, rune));
}

void RuneInfo::OnRuneChanged(Message&) { UpdateContents(); }

static const ItemTouch s_touch(ItemTouch::Model::ItemType::Rune,
                               {.click = [](const ItemTouch::Model& item, engine::PointerEvent&) {
                                   RuneInfo::OpenAlert(item.id, true);
                               }});
static const engine::RegisterComponent s_runeInfo = engine::ComponentFields<RuneInfo>("RuneInfo");

}  // namespace game
