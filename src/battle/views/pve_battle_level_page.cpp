#include "battle/views/pve_battle_level_page.h"

#include "app/app_device.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/skeleton_animation_manager.h"
#include "battle/actor_defines.h"
#include "battle/battle_controller.h"
#include "battle/modes/battle_model.h"
#include "battle/page_paths.h"
#include "battle/views/battle_result_pages.h"
#include "battle/views/battle_slot_content_view.h"
#include "engine/base/log.h"
#include "engine/figure/figure_views.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/ui/camera.h"
#include "engine/ui/text.h"
#include "engine/ui/world_graphic.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/message_boxes.h"
#include "ui/back_key.h"
#include "ui/custom_camera_size.h"
#include "ui/render_layers.h"
#include "ui/screen_util.h"

namespace game {
namespace {

constexpr const char *FIGHTERS = "content/layer_character", *LAND = "content/layer_level",
                     *CAMERA = "MapCamera";

// Whoever leaves a battle has lost it. One of the tournament can't be left.
void AskToLeave() {
    const engine::Ref<BattleController> controller(BattleController::GetActiveBattleController());
    if (!controller || BattleModel::Current()->type == BattleType::PVP) return;
    const std::function<void()> fightOn = [controller] {
        BaseAlert::CloseAlert(AlertTagIdentifies::MESSAGE_BOX);
        if (controller) controller->ResumeBattle();
    };
    MessageBox_TwoButtonModel box;
    box.desc = GetText("alert.backButton.battle.desc");
    box.leftText = GetText("alert.backButton.battle.cancel");
    box.rightText = GetText("alert.backButton.battle.sure");
    box.leftAction = box.closeAction = fightOn;
    box.rightAction = [controller, fightOn] {
        fightOn();
        if (controller) controller->SendFailedMessage();
    };
    box.isLeftGreen = true;
    box.isOverlay = true;
    MessageBox_TwoButton::OpenAlert(GetText("alert.backButton.battle.title"), std::move(box));
    controller->PauseBattle();
}

// Notched phones see no less of the field's width than the first of them, as far as the land reaches.
float GetHalfHeight() {
    constexpr float TALL = 7.75f, TALLEST = 8.4f, HALF_WIDTH = 3.577f;
    if (!AppDevice::IsIPhoneX()) return CustomCameraSize::GetCameraSizeByFOV();
    return std::clamp(HALF_WIDTH * ScreenUtil::Aspect(), TALL, TALLEST);
}

const BackKey s_backKey(PagePaths::PVEBattleLevel, &AskToLeave);

}  // namespace

std::string PVEBattleLevelPage::GetPagePath() const { return PagePaths::PVEBattleLevel; }

void PVEBattleLevelPage::OnActivate() {
    BasePage::OnActivate();
    if (auto* camera = FindPart<engine::Camera>(CAMERA)) camera->SetLayers(MaskOf(RenderLayer::Battle));
    GetNode().SetLayerOfTree(int(RenderLayer::Battle));
    AdjustToScreen();
    Listen<&PVEBattleLevelPage::OnFightComplete>(MessageType::Battle_FightComplete);
    Listen<&PVEBattleLevelPage::OnApplicationPauseStatusChanged>(MessageType::ApplicationPauseStatusChanged);
}

void PVEBattleLevelPage::AdjustToScreen() {
    auto* camera = FindPart<engine::Camera>(CAMERA);
    if (camera && camera->GetSize() != GetHalfHeight()) camera->SetSize(GetHalfHeight());
}

// Whatever is missing: the curtain opens on what there is.
void PVEBattleLevelPage::SetParams(const UiParams& uiParams) {
    BasePage::SetParams(uiParams);
    const auto background = uiParams.Get<std::string>(ActorDefines::STAGE_RESOURCE_MAP);
    const engine::SpriteRef land = engine::Engine::Current().GetAssets()->FindSprite(background);
    if (!land) engine::LogWarning("a battle has no background: " + background);
    if (auto* shown = FindPart<engine::SpriteView>(LAND); shown && land) shown->SetSprite(land);
    for (const char* part : {"sight", "air"})
        if (auto* moving = FindPart<engine::WorldFigure>(std::string("content/") + part))
            SkeletonAnimationManager::SetupGround(moving->GetFigure(), part, background);
    const BattleModel* battle = BattleModel::Current().get();
    auto* fighters = FindPart<BattleSlotContentView>(FIGHTERS);
    if (!battle || !fighters)
        return MessageCenter::SendMessage(TypableMessage(MessageType::Battle_LoadingComplete, this));
    ShowPet("user", battle->userPetId);
    ShowPet("enemy", battle->enemyPetId);
    SetText("content/pets/user/sign/Text", battle->petFormationDesc);
    fighters->ShowBattle();
}

void PVEBattleLevelPage::ShowPet(const char* side, int32_t petId) {
    engine::Node* place = FindPart(std::string("content/pets/") + side);
    if (!place) return;
    place->SetActive(petId > 0);
    auto* pet = petId > 0 ? place->Find<engine::WorldFigure>("figure") : nullptr;
    if (!pet) return;
    SkeletonAnimationManager::Instance().SetupPetSkeleton(pet->GetFigure(), petId);
    pet->GetFigure().Play("Idle", true);
}

void PVEBattleLevelPage::UpdateMe() {
    AdjustToScreen();
    if (BattleController* controller = BattleController::GetActiveBattleController()) controller->Update();
}

void PVEBattleLevelPage::OnApplicationPauseStatusChanged(Message& message) {
    MessageCenter::SendMessage(TypableMessage(MessageType::Battle_PauseStatus_Changed)
                                   .Add("pauseStatus", message.Get<bool>("pauseStatus")));
}

// The player has left: nothing of the battle stays.
void PVEBattleLevelPage::OnFightComplete(Message&) { CloseBattlePages(); }

static const engine::RegisterComponent s_pVEBattleLevelPage =
    engine::ComponentFields<PVEBattleLevelPage>("PVEBattleLevelPage");

}  // namespace game
