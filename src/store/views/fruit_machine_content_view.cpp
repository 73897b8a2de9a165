#include "store/views/fruit_machine_content_view.h"

#include <algorithm>

#include "app/color_util.h"
#include "app/texts.h"
#include "assets/item_icons.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "proto/store_config.pb.h"
#include "storage/column.h"
#include "store/fruit_machine_controller.h"
#include "store/fruit_machine_models.h"
#include "ui/buttons/common_button.h"
#include "ui/icons/item_star_icon_with_background_view.h"

namespace game {
namespace {

constexpr const char *DRAW_BUTTON = "upgrade", *AWARD = "guarantee/reward/icon";
constexpr const char *ENOUGH = "FFFFFFFF", *NOT_ENOUGH = "EE6E24FF";
constexpr engine::Color WHITE{255, 255, 255, 255}, GREY{128, 128, 128, 255}, ON_GREEN{29, 90, 51, 255};

}  // namespace

void FruitMachineContentView::OnActivate() {
    BaseView::OnActivate();
    BindClick(DRAW_BUTTON, [this] { OnClickedCollectButton(); });
}

void FruitMachineContentView::OnDeactivate() {
    BaseView::OnDeactivate();
    SetWobbling(false);
}

void FruitMachineContentView::UpdateContent(int32_t machineId) {
    const auto machine = player<FruitMachineController>().FindMachine(machineId);
    if (!machine || !machine->config()) return;
    m_machineId = machineId;
    UpdateGuarenteeContent(*machine);
    UpdateUpgradeContents(*machine);
    SetupViewModels();
    Run(m_grid.Show(GetNode(), int(m_slots.size())));
}

// ----------------------------------------------------------------------------------------- the certain award

void FruitMachineContentView::UpdateGuarenteeContent(const FruitMachineModel& machine) {
    if (machine.config()->guaranteeawardcondition().empty()) return;
    const int32_t need = machine.GetGuaranteeNeed();
    const bool isReady = machine.rewardPoints >= need;
    if (auto* text = GetNode().Find<engine::Text>("guarantee/Text")) {
        text->SetText(isReady ? GetText("fruitMachine.reward.get")
                              : fmt::format("{} / {}", machine.rewardPoints, need));
        text->SetColor(isReady ? WHITE : ColorUtil::HexColor("#6d5652"));
        text->SetOutlineColor(ON_GREEN);
        text->SetOutline(isReady ? 2.0f : 0);
    }
    if (auto* bar = GetNode().Find<engine::Slider>("guarantee/Slider"))
        bar->SetValue(isReady ? 1 : float(machine.rewardPoints) / float(need));
    if (auto* ground = GetNode().Find<engine::Image>("guarantee/reward")) ground->SetEnabled(isReady);
    ShowAward(machine, isReady);
    SetWobbling(isReady);
}

void FruitMachineContentView::ShowAward(const FruitMachineModel& machine, bool isReady) {
    auto* icon = GetNode().Find<ItemStarIconWithBackgroundView>(AWARD);
    if (!icon) return;
    if (!icon->IsInited()) icon->Init({60, 60, 14, 16, 0, 3});
    const int32_t step = machine.GetNextGuaranteeAwardIndex();
    const auto* config = machine.config();
    const auto award = ItemIcons::GenerateItemViewModelFromItemType(
        Column(config->guaranteeawardtype()).Get(step), Column(config->guaranteeawardid()).Get(step),
        std::trunc(Column(config->guaranteeawardnum()).Get(step)));
    if (!award) return;
    ItemStarIconWithBackgroundView::InteractiveEvent(*award, *icon);
    icon->UpdateContents(*award);
    if (isReady) {
        icon->onPointerDown = icon->onPointerUp = {};
        icon->onPointerClick = [id = machine.machineId](BaseActionView&, engine::PointerEvent&) {
            player<FruitMachineController>().CollecGuanteeAward(id);
        };
    }
    icon->SetOriginIconColor(isReady ? WHITE : GREY);
    if (engine::Image* picture = icon->Icon()) picture->SetColor(isReady ? WHITE : GREY);
}

// The award shakes now and then until it is taken.
void FruitMachineContentView::SetWobbling(bool isWobbling) {
    m_wobble.Stop();
    engine::Node* icon = GetNode().Find(AWARD);
    if (!icon) return;
    icon->SetRotation(0);
    if (isWobbling)
        m_wobble =
            engine::Tween::Delay(1).Then(engine::Tween::PunchRotation(*icon, 12, 1.2f, 6, 1)).Loop().Play();
}

// -------------------------------------------------------------------------------------------------- the draw

void FruitMachineContentView::UpdateUpgradeContents(const FruitMachineModel& machine) {
    const bool isFree = FruitMachineController::IsMachineCollectFree(machine);
    const CurrencyPriceModel price = FruitMachineController::GetFruitMachineCollectPrice(machine);
    if (auto* button = GetNode().Find<CommonButton>(DRAW_BUTTON)) {
        if (isFree)
            button->SetPrice(GetText("fruitMachine.button.free"), ENOUGH);
        else
            button->SetPrice(price, ENOUGH, NOT_ENOUGH);
        button->SetTitle(isFree ? "" : GetText("fruitMachine.button.purchase"));
    }
    ShowPart("light", isFree || player<Wallet>().AffordSpendCurrency(price));
}

void FruitMachineContentView::OnClickedCollectButton() {
    if (m_machineId) player<FruitMachineController>().Draw(m_machineId);
}

// ------------------------------------------------------------------------------------------------- the slots

void FruitMachineContentView::SetupViewModels() {
    m_slots.clear();
    for (const auto& slot : AppState::CurrentUserContext()->model().MachineItems[m_machineId])
        m_slots.push_back({slot->RandomConfig(), slot->emptyState, slot->collectedRandom});
}

void FruitMachineContentView::PlayUnlockItemAnimation(int32_t slotId) {
    const auto* list = GetNode().Find<CollectionView>("CollectionView");
    auto* cell = list ? dynamic_cast<FruitMachineItemCellView*>(list->CellForItemAtIndexPath({.row = slotId}))
                      : nullptr;
    if (cell) cell->PlayUnlockAnimation();
}

void FruitMachineContentView::PlayAllUnlockAnimations() {
    for (int32_t slot = 0; slot < int32_t(m_slots.size()); ++slot) PlayUnlockItemAnimation(slot);
}

static const engine::RegisterComponent s_fruitMachineContentView =
    engine::ComponentFields<FruitMachineContentView>("FruitMachineContentView");

}  // namespace game
