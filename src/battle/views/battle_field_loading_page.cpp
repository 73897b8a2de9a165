#include "battle/views/battle_field_loading_page.h"

#include "app/app_device.h"
#include "app/message_center.h"
#include "battle/battle_type.h"
#include "battle/modes/battle_model.h"
#include "battle/page_paths.h"
#include "engine/figure/figure_views.h"
#include "engine/scene/component_type.h"
#include "levelmap/page_paths.h"
#include "ui/back_key.h"
#include "ui/custom_camera_size.h"
#include "ui/page_manager.h"

namespace game {
namespace {

constexpr const char *CURTAIN = "loading", *LOAD_EVENT = "LoadEvent";

// What belongs to a battle, from the front to the back.
void OpenBattlePages(const UiParams& parameters) {
    const auto& battle = BattleModel::Current();
    const bool isTournament = battle && battle->type == BattleType::PVP;
    PageManager::ClosePage(PagePaths::PVEBattlePrepare);
    PageManager::OpenPage(isTournament ? PagePaths::PVPRoundBattle : PagePaths::PVERoundBattle, parameters,
                          true);
    PageManager::OpenPage(isTournament ? PagePaths::PVPBattle : PagePaths::PVEBattle, nullptr, true);
    if (!PageManager::OpenPage(PagePaths::PVEBattleLevel, parameters))
        MessageCenter::SendMessage(
            TypableMessage(MessageType::Battle_LoadingComplete));  // or nobody would see
}

}  // namespace

void BattleFieldLoadingPage::ShowLoadingPage(LoadEvent loadEvent) {
    UiParams parameters;
    parameters.Set(LOAD_EVENT, std::move(loadEvent));
    PageManager::OpenPage(PagePaths::BattleFieldLoading, &parameters, true);
}

std::string BattleFieldLoadingPage::GetPagePath() const { return PagePaths::BattleFieldLoading; }

void BattleFieldLoadingPage::SetParams(const UiParams& uiParams) {
    BasePage::SetParams(uiParams);
    auto loadEvent = uiParams.Get<LoadEvent>(LOAD_EVENT);
    if (!loadEvent) loadEvent = [uiParams] { OpenBattlePages(uiParams); };
    Run(Close(std::move(loadEvent)));
}

static const BackKey s_backKey(PagePaths::BattleFieldLoading, [] {});

void BattleFieldLoadingPage::OnActivate() {
    BasePage::OnActivate();
    Listen<&BattleFieldLoadingPage::OnLoadingComplete>(MessageType::Battle_LoadingComplete);
    const bool isTall = AppDevice::IsIPhoneX() || CustomCameraSize::IsSortingByWidth();
    if (engine::Node* curtain = FindPart(CURTAIN)) curtain->SetScale(isTall ? 1.2f : 1.1f);
}

engine::Routine BattleFieldLoadingPage::Close(LoadEvent loadEvent) {
    engine::Node* curtain = FindPart(CURTAIN);
    if (curtain) curtain->SetActive(false);
    co_await engine::NextFrame();
    if (curtain) curtain->SetActive(true);
    if (auto* figure = FindPart<engine::CanvasFigure>(CURTAIN)) co_await figure->GetFigure().Play("close");
    loadEvent();
}

void BattleFieldLoadingPage::OnLoadingComplete(Message&) { Run(Open()); }

engine::Routine BattleFieldLoadingPage::Open() {
    if (auto* figure = FindPart<engine::CanvasFigure>(CURTAIN)) co_await figure->GetFigure().Play("open");
    PageManager::ClosePage(PagePaths::BattleFieldLoading);
}

static const engine::RegisterComponent s_battleFieldLoadingPage =
    engine::ComponentFields<BattleFieldLoadingPage>("BattleFieldLoadingPage");

}  // namespace game
