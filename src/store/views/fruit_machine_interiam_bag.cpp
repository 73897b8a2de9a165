#include "store/views/fruit_machine_interiam_bag.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "app/identifies.h"
#include "app/message.h"
#include "app/texts.h"
#include "assets/item_icons.h"
#include "assets/item_star_icon_with_background_view_model.h"
#include "engine/scene/component_type.h"
#include "player/dialogs.h"
#include "player/user_model.h"
#include "store/fruit_machine_controller.h"
#include "store/fruit_machine_models.h"
#include "ui/buttons/common_button.h"
#include "ui/icons/item_star_icon_with_background_view.h"

namespace game {
namespace {

constexpr const char* COLLECT = "bottom/collectButton";
constexpr int COLUMNS = 4, LEAST_ROWS = 6;

const auto& Basket() { return AppState::CurrentUserContext()->model().MachineBagModels; }

}  // namespace

struct FruitMachineInteriamItemCellViewModel {
    ItemStarIconWithBackgroundViewModel itemModel;
};

// One thing in the basket, or a free place.
class FruitMachineInteriamItemCellView : public CollectionViewCell {
  public:
    void Clear() { ShowIcon(false); }
    void UpdateContent(const FruitMachineInteriamItemCellViewModel& model) {
        ShowIcon(true);
        auto* icon = GetNode().Find<ItemStarIconWithBackgroundView>("icon");
        if (!icon) return;
        if (!icon->IsInited()) icon->Init({120, 120, 24, 26, 5, 11});
        ItemStarIconWithBackgroundView::InteractiveEvent(model.itemModel, *icon);
        icon->UpdateContents(model.itemModel);
    }

  private:
    void ShowIcon(bool isShown) {
        ShowPart("icon", isShown);
        ShowPart("free", !isShown);
    }
};

// All that lies in the basket, in the order in which it came.
class FruitMachineInteriamContentView : public BaseView {
  public:
    void UpdateContent() {
        m_items.clear();
        for (const auto& entry : Basket())
            if (const auto icon = ItemIcons::GenerateItemViewModelFromItemType(entry->itemType, entry->itemId,
                                                                               std::trunc(entry->itemCount)))
                m_items.push_back({*icon});
        ShowPart("empty", m_items.empty());
        const int rows = std::max((int(m_items.size()) + COLUMNS - 1) / COLUMNS, LEAST_ROWS);
        Run(m_grid.Show(GetNode(), m_items.empty() ? 0 : rows * COLUMNS));
    }

  private:
    std::vector<FruitMachineInteriamItemCellViewModel> m_items;
    CellGrid m_grid{{.cell = "FruitMachineInteriamItemCellView",
                     .size = {120, 120},
                     .space = {30, 24},
                     .margins = {.left = 20, .right = 20, .top = 20, .bottom = 20}},
                    CellGrid::FillWith<FruitMachineInteriamItemCellView>([this](auto& cell, int item) {
                        if (size_t(item) < m_items.size())
                            cell.UpdateContent(m_items[size_t(item)]);
                        else
                            cell.Clear();
                    })};
};

AlertPageModel FruitMachineInteriamBag::GenAlertPageModel() {
    AlertPageModel alert{.title = GetText("fruitMachine.bag.title"), .range = {0, -30, 690, 1100}};
    alert.frameAnchorMin = {0.04f, 0.15f};
    alert.frameAnchorMax = {0.96f, 0.92f};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "FruitMachineInteriamBag";
    return alert;
}

void FruitMachineInteriamBag::OnActivate() {
    BaseAlertComponent::OnActivate();
    Listen<&FruitMachineInteriamBag::OnReloadContent>(MessageType::Model_FruitMachine_ClearBagSuccess);
    BindClick(COLLECT, [this] { OnClickedCollect(); });
}

void FruitMachineInteriamBag::UpdateContents() {
    if (auto* button = FindPart<CommonButton>(COLLECT)) {
        button->SetLabel(GetText("fruitMachine.button.collectTmpBag"));
        button->SetButtonStyle({.isAvailable = !Basket().empty(), .isGreenBackgound = true},
                               CommonButton::ENABLE_COLOR, CommonButton::DISABLE_COLOR);
    }
    if (auto* content = FindPart<FruitMachineInteriamContentView>("content")) content->UpdateContent();
}

void FruitMachineInteriamBag::OnClickedCollect() {
    if (!Basket().empty()) player<FruitMachineController>().CollectBagItems();
}

void FruitMachineInteriamBag::OnReloadContent(Message& message) {
    if (message.Get<bool>(Identifies::FRUIT_MACHINE_REWARD_ALL_COLLECTED))
        ShowTips("fruitMachine.interiam.collectSuccess");
    UpdateContents();
}

static const engine::RegisterComponent s_fruitMachineInteriamItemCellView =
    engine::ComponentFields<FruitMachineInteriamItemCellView, CollectionReusableView>(
        "FruitMachineInteriamItemCellView");
static const engine::RegisterComponent s_fruitMachineInteriamContentView =
    engine::ComponentFields<FruitMachineInteriamContentView>("FruitMachineInteriamContentView");
static const engine::RegisterComponent s_fruitMachineInteriamBag =
    engine::ComponentFields<FruitMachineInteriamBag>("FruitMachineInteriamBag");

}  // namespace game
