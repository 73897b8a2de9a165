/*
 * Fills a list's cell with the icon of one reward: the entry becomes an icon model, which is drawn
 * and then wired to touches.
 */
#include "ui/icons/item_icon_view.h"

#include "assets/item_icons.h"
#include "engine/scene/component_type.h"

namespace game {

ItemStarIconWithBackgroundView* ItemIconView::IconView() {
    if (!m_iconView) m_iconView = GetNode().GetOrAdd<ItemStarIconWithBackgroundView>();
    return m_iconView.Get();
}

void ItemIconView::UpdateContent(const ItemIconViewModel& item, const ViewParameters& parameters) {
    ItemStarIconWithBackgroundView& icon = *IconView();
    if (!icon.IsInited()) icon.Init(parameters);
    auto model = ItemIcons::GenerateItemViewModelFromItemType(item.type, item.id, item.value);
    if (!model) return;
    // With both flags set, SizeAmountPicture() starts from the size the picture already has, at a
    // factor of 1, and only caps it to the room within the margin.
    model->customSize = true;
    model->isNativeSize = true;
    icon.UpdateContents(*model);
    ItemStarIconWithBackgroundView::InteractiveEvent(*model, icon);
}

static const engine::RegisterComponent s_itemIconView = engine::ComponentFields<ItemIconView>("ItemIconView");

}  // namespace game
