#include "store/views/fruit_machine_item_cell_view.h"

#include "assets/item_icons.h"
#include "engine/scene/component_type.h"
#include "engine/scene/tween.h"
#include "engine/ui/image.h"
#include "proto/store_config.pb.h"
#include "ui/icons/item_star_icon_with_background_view.h"

namespace game {
namespace {

using engine::Node;
using engine::Tween;
using engine::Vec2;

constexpr const char *OPEN = "open", *COLLECTED = "collected", *LOCK = "open/lock", *LIGHT = "open/light",
                     *ICON = "open/icon", *MARK = "collected/Image";
constexpr Vec2 ICON_PLACE{0, 6};
constexpr float VANISH_HEIGHT = 70;

}  // namespace

void FruitMachineItemCellView::UpdateContent(const FruitMachineItemCellViewModel& model) {
    StopRoutines();
    auto* icon = GetNode().Find<ItemStarIconWithBackgroundView>("open/icon/icon");
    if (const auto* item = model.itemConfig; icon && item) {
        if (!icon->IsInited()) icon->Init({104, 104, 24, 24, 5, 11});
        if (const auto shown = ItemIcons::GenerateItemViewModelFromItemType(item->itemtype(), item->itemid(),
                                                                            std::trunc(item->itemnum()))) {
            ItemStarIconWithBackgroundView::InteractiveEvent(*shown, *icon);
            icon->UpdateContents(*shown);
        }
    }
    ResetUI();
    ShowPart(OPEN, !model.collected && !model.empty);
    ShowPart(COLLECTED, model.collected);
}

void FruitMachineItemCellView::ResetUI() {
    ShowPart(LOCK, true);
    ShowPart(LIGHT, false);
    if (Node* icon = GetNode().Find(ICON)) {
        icon->SetScale(1);
        icon->SetLocalPosition(ICON_PLACE);
    }
    if (Node* mark = GetNode().Find(MARK)) mark->SetScale(1);
}

void FruitMachineItemCellView::PlayUnlockAnimation() {
    const Node* open = GetNode().Find(OPEN);
    const Node* collected = GetNode().Find(COLLECTED);
    if (open && open->IsActive() && collected && !collected->IsActive()) Run(Unlock());
}

// The thing folds up and rises out of the slot while a light flares up behind it; then the mark drops in.
engine::Routine FruitMachineItemCellView::Unlock() {
    ResetUI();
    ShowPart(LOCK, false);
    ShowPart(LIGHT, true);
    Node* icon = GetNode().Find(ICON);
    Node* light = GetNode().Find(LIGHT);
    Node* mark = GetNode().Find(MARK);
    if (!icon || !light || !mark) co_return;
    mark->SetScale(0);
    light->SetScale(0);
    Tween::Scale(*icon, Vec2{0.43f, 1}, 0.19f)
        .Then(Tween::Scale(*icon, 0, 0.25f)
                  .Together(Tween::MoveLocal(*icon, {ICON_PLACE.x, VANISH_HEIGHT}, 0.25f)))
        .Play();
    if (auto* flare = light->Get<engine::Image>()) {
        flare->SetColor({255, 255, 255, 255});
        Tween::Change<engine::Color>(
            *flare, [flare] { return flare->GetColor(); },
            [flare](engine::Color color) { flare->SetColor(color); }, {255, 255, 255, 0}, 0.32f)
            .After(0.32f)
            .Play();
    }
    co_await Tween::Scale(*light, 1, 0.32f).Then(Tween::Scale(*light, 1.1f, 0.32f)).Play();
    ShowPart(OPEN, false);
    ShowPart(COLLECTED, true);
    Tween::Scale(*mark, Vec2{0.796f, 1.136f}, 0.19f)
        .Then(Tween::Scale(*mark, Vec2{1.126f, 0.903f}, 0.125f))
        .Then(Tween::Scale(*mark, 1, 0.125f))
        .Play();
}

static const engine::RegisterComponent s_fruitMachineItemCellView =
    engine::ComponentFields<FruitMachineItemCellView, CollectionReusableView>("FruitMachineItemCellView");

}  // namespace game
