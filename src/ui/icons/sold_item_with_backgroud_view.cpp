/*
 * Wraps an item icon and lays a bar and a stamp over its picture, both shown only for a sold-out
 * item.
 */
#include "ui/icons/sold_item_with_backgroud_view.h"

#include "assets/sprite_cache.h"
#include "engine/ui/image.h"
#include "ui/icons/icon_parts.h"

namespace game {

void SoldItemWithBackgroudView::Init(const ViewParameters& parameters) {
    const engine::Vec2 size{parameters[0], parameters[1]};
    m_view = AddIconPart(GetNode(), "item", {.size = size})->Add<ItemStarIconWithBackgroundView>();
    m_view->Init(parameters);

    // The overlays hang on the picture, which exists only after the icon's own Init(); before that
    // Icon() is null.
    engine::Node& picture = m_view->Icon()->GetNode();
    engine::Image* bar = AddIconImage(picture, "bgSell", {.size = size});
    // The bar stretches over the full size given.
    bar->SetKeepAspect(false);
    bar->SetSprite(SpriteCache::GetSprite("bg_underbar_gray_02"));
    engine::Image* stamp = AddIconImage(picture, "sell", {.size = size});
    stamp->SetSprite(SpriteCache::GetSprite("bg_sellout"));
    // Has to follow SetSprite(), whose sprite sets the stamp's size in place of the one given
    // above.
    stamp->SetNativeSize();
    m_bgSell = &bar->GetNode();
    m_Sell = &stamp->GetNode();
}

void SoldItemWithBackgroudView::UpdateContents(const SoldItemWithBackgroudViewModel& model) {
    if (!IsInited()) return;
    m_view->UpdateContents(model.itemModel);
    m_bgSell->SetActive(model.isSoldout);
    m_Sell->SetActive(model.isSoldout);
}

}  // namespace game
