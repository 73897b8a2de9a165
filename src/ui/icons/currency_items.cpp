/*
 * Shows a map of currencies as icons in a row, reusing the icons of earlier calls. Old children
 * are hidden first, then one is shown or made for each entry in map order, initialised once, wired
 * to the touch actions and filled. An empty map leaves the row with its children hidden.
 */
#include "ui/icons/currency_items.h"

#include "assets/item_icons.h"
#include "engine/ui/text.h"
#include "ui/icons/icon_parts.h"
#include "ui/icons/item_star_icon_with_background_view.h"
#include "ui/transform_extension.h"

namespace game {
namespace {

BaseActionView::PointerEventHandler Answer(const ItemStarIconWithBackgroundViewModel& model,
                                           const ItemTouch::Action& action) {
    // An empty action gives an empty handler, which also clears what a reused icon had before.
    // Otherwise model and action are copied, because the loop's model is gone when a touch
    // arrives.
    if (!action) return nullptr;
    return [model, action](BaseActionView&, engine::PointerEvent& event) { action(model, event); };
}

}  // namespace

void UpdateCurrencyItems(engine::Node& row, const OrderedMap<int32_t, CustomDouble>& currencies,
                         const ItemTouch::Actions& touch) {
    TransformExtension::DeActiveAllChildren(row);
    int number = 0;
    for (const auto& [currency, amount] : currencies) {
        auto& icon = ShowChild<ItemStarIconWithBackgroundView>(row, fmt::format("icon_{}", number++));
        if (!icon.IsInited()) icon.Init({105, 105, 24, 26, 4, 15});
        ItemStarIconWithBackgroundViewModel model =
            ItemIcons::GenerateItemStarIcon_Currency(currency, amount);
        // Set before the handlers copy the model.
        model.isNativeSize = true;
        icon.onPointerDown = Answer(model, touch.press);
        icon.onPointerUp = Answer(model, touch.release);
        icon.onPointerClick = Answer(model, touch.click);
        icon.CurrencyText()->GetNode().SetAnchoredPosition({0, 0});
        icon.CurrencyText()->GetNode().SetSize(engine::Axis::Vertical, 30);
        icon.UpdateContents(model);
    }
}

}  // namespace game
