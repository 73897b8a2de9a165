/*
 * Shows a group of items as child icons, optionally with names, and can send the currencies among
 * them to the currency bar. The layout model is first flattened into one list of icon models, and
 * the index in that list ties the rest together: it picks the child's name, the entry in m_items
 * and the title in `names`. Children are kept and reused from one layout to the next.
 */
#include "ui/icons/items_layout_view.h"

#include "app/color_util.h"
#include "assets/item_icons.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "ui/currencies/currency_bar.h"
#include "ui/icons/icon_parts.h"
#include "ui/icons/item_star_icon_with_background_view.h"
#include "ui/transform_extension.h"

namespace game {
namespace {

std::string GetItemName(size_t index) { return fmt::format("item_{}", index); }

// The kinds always stand in this order.
ItemsLayoutView::ItemModels MakeItemModels(const ItemsLayoutViewModel& layout) {
    // An icon's index follows from this order: with two heroes and one gear, the gear is "item_2",
    // and its title is names[2].
    ItemsLayoutView::ItemModels models;
    for (const int32_t hero : layout.heros) models.push_back(ItemIcons::GenerateItemStarIcon_Hero(hero));
    for (const int32_t gear : layout.gears) models.push_back(ItemIcons::GenerateItemStarIcon_Gear(gear));
    for (const int32_t skin : layout.skins) models.push_back(ItemIcons::GenerateItemStarIcon_Skins(skin));
    for (const auto& [pet, amount] : layout.petFragments)
        models.push_back(ItemIcons::GenerateItemStarIcon_PetFragment(pet, amount));
    for (const int32_t rune : layout.runes) models.push_back(ItemIcons::GenerateItemStarIcon_Rune(rune));
    for (const auto& [currency, amount] : layout.currencys)
        models.push_back(ItemIcons::GenerateItemStarIcon_Currency(currency, amount));
    for (const int32_t loot : layout.loots) models.push_back(ItemIcons::GenerateItemStarIcon_Loot(loot));
    if (layout.passVip) models.push_back(ItemIcons::GenerateItemStarIcon_Pass_Vip());
    return models;
}

engine::Text* FindOrAddTitle(engine::Node& item, float width) {
    // A title that exists already is reused with the width it was made with.
    if (auto* title = item.Find<engine::Text>("title")) return title;
    constexpr engine::Vec2 TOP{0.5f, 1};
    // The box is 50 high and its top is lifted 50 above the icon's upper edge, so it ends right
    // where the icon begins.
    const IconPlace place{
        .size = {width, 50}, .position = {0, 50}, .anchorMin = TOP, .anchorMax = TOP, .pivot = TOP};
    engine::Text* title = AddIconText(item, "title", place, 28, engine::TextAlignment::UpperCenter);
    title->SetColor(ColorUtil::HexColor("#e7e7f7"));
    return title;
}

}  // namespace

void ItemsLayoutView::UpdateLayoutContent(const ItemsLayoutViewModel& layout) {
    UpdateLayoutContent(MakeItemModels(layout),
                        {layout.itemWidth, layout.itemHeight, layout.itemStarSize, layout.itemFontSize,
                         layout.itemBgMergeSize, layout.itemIconMergeSize});
}

void ItemsLayoutView::UpdateLayoutContent(const ItemModels& itemModels, const ViewParameters& parameters) {
    // Kept for LetCurrenciesFly(), which may be called long after the caller's list is gone.
    m_items = itemModels;
    // Leftovers of a longer layout have to vanish: after five items, a layout of three doesn't ask
    // for "item_3" and "item_4" again, so they stay hidden.
    TransformExtension::DeActiveAllChildren(GetNode());
    for (size_t i = 0; i < itemModels.size(); ++i) {
        auto& icon = ShowChild<ItemStarIconWithBackgroundView>(GetNode(), GetItemName(i));
        // A reused icon keeps the measures of its first Init(); other parameters in a later call
        // don't reach it.
        if (!icon.IsInited()) icon.Init(parameters);
        ItemStarIconWithBackgroundView::InteractiveEvent(itemModels[i], icon);
        icon.UpdateContents(itemModels[i]);
    }
}

void ItemsLayoutView::LetCurrenciesFly() const {
    // Each flight starts at the icon of its currency, so an entry whose child isn't found is
    // passed over.
    for (size_t i = 0; i < m_items.size(); ++i)
        if (m_items[i].type == ItemStarIconWithBackgroundViewModel::ItemType::Currency)
            if (const engine::Node* icon = GetNode().Find(GetItemName(i)))
                CurrencyBar::LetFly(m_items[i].id, m_items[i].currencyCount, *icon);
}

void ItemsLayoutWithNameView::UpdateLayoutWithName(const ItemsLayoutWithNameViewModel& model) {
    UpdateLayoutContent(model);
    // The icons must exist before they get titles, hence the layout call first. A name for which
    // no child is found is skipped.
    for (size_t i = 0; i < model.names.size(); ++i)
        if (engine::Node* item = GetNode().Find(GetItemName(i)))
            FindOrAddTitle(*item, float(model.itemWidth))->SetText(model.names[i]);
}

static const engine::RegisterComponent s_itemsLayoutView =
    engine::ComponentFields<ItemsLayoutView>("ItemsLayoutView");
static const engine::RegisterComponent s_itemsLayoutWithNameView =
    engine::ComponentFields<ItemsLayoutWithNameView>("ItemsLayoutWithNameView");

}  // namespace game
