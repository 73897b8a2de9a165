/*
 * Builds an item's icon out of nested nodes, fills it from a model and lets it answer touches.
 * Init() creates the parts and keeps the measures; UpdateContents() then hands the sprites to the
 * inner view, sets the texts and stars, and goes by the model's type to size the picture and
 * choose the details that show. InteractiveEvent() is separate from the drawing: it puts handlers
 * on a view which darken the picture and pass a copy of the model to the actions found in
 * ItemTouch.
 */
#include "ui/icons/item_star_icon_with_background_view.h"

#include "engine/scene/component_type.h"
#include "engine/scene/node.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/icons/icon_parts.h"
#include "ui/icons/item_touch.h"
#include "ui/icons/star_row.h"

namespace game {
namespace {

using ItemType = ItemStarIconWithBackgroundViewModel::ItemType;
using engine::TextAlignment;

constexpr engine::Vec2 BOTTOM_LEFT{0, 0}, BOTTOM_RIGHT{1, 0};
constexpr float DIMMED = 0.7f;
constexpr float COUNT_SIZE = 20;
constexpr float FILLED = 0.75f;  // of the room inside of the frame, by what comes in amounts
constexpr int MASK_LAYER = 2;    // above background and picture, below the frame

engine::Edges AllSides(float inset) { return {inset, inset, inset, inset}; }

// These show a tip while they are held, and keep their colour.
bool HasOnlyTip(ItemType type) {
    return type == ItemType::Loot || type == ItemType::Chest || type == ItemType::PassChest ||
           type == ItemType::PassVip;
}

}  // namespace

void ItemStarIconWithBackgroundView::Init(const ViewParameters& parameters) {
    m_width = parameters[0];
    m_height = parameters[1];
    const float starSize = parameters[2], amountSize = parameters[3];
    m_iconMargin = parameters[5];
    engine::Node& node = GetNode();
    node.GiveRect();
    node.SetSize({m_width, m_height});

    m_iconView = AddIconPart(node, "icon", {.size = {m_width, m_height}})->Add<IconWithBackgroundView>();
    m_iconView->Init(m_width, m_height, AllSides(parameters[4]), AllSides(m_iconMargin));
    m_starsText = AddStarRow(
        node, {.size = {m_width, 30}, .anchorMin = BOTTOM_LEFT, .anchorMax = BOTTOM_RIGHT}, starSize);
    m_currencyText = AddIconText(node, "currency",
                                 {.size = {m_width - m_iconMargin, 30},
                                  .position = {0, 2},
                                  .anchorMin = BOTTOM_LEFT,
                                  .anchorMax = BOTTOM_RIGHT,
                                  .pivot = {0.5f, 0}},
                                 amountSize, TextAlignment::LowerRight);
    m_countText = AddIconText(node, "count", {.size = {m_width - 20, m_height - 20}}, COUNT_SIZE,
                              TextAlignment::LowerRight);
    m_countText->GetNode().SetActive(false);

    // Without the mask m_mask stays empty, which is why UpdateContents() tests it before switching
    // it on or off.
    if (parameters[6] == 0) return;
    m_mask = AddIconPart(m_iconView->GetNode(), "mask", {});
    m_mask->SetSiblingIndex(MASK_LAYER);
    m_mask->SetAnchors({0, 0}, {1, 1});
    // The anchors span the whole parent and the offsets pull each edge in by 2, so over an icon
    // 100 wide the mask is 96 wide.
    m_mask->SetOffsets({2, 2}, {-2, -2});
    m_mask->Add<engine::Image>()->SetColor(engine::Color{0, 0, 0}.WithAlpha(0.6f));
    m_mask->SetActive(false);
}

void ItemStarIconWithBackgroundView::UpdateContents(const Model& model) {
    if (!IsInited()) return;
    // The sprites go in before the switch below, because SetNativeSize() measures the picture by
    // the sprite it holds at that moment.
    m_iconView->UpdateContents(model.bg, model.Icon, model.frame, GetSuperscriptType(model.type));
    m_countText->GetNode().SetActive(model.count > 0);
    // A hidden text may keep an old count; it is rewritten in each call that shows it.
    if (model.count > 0) m_countText->SetText(model.count.ToString());
    // A currency that is only named has no amount.
    m_currencyText->SetText(model.currencyCount > 0 ? model.currencyCount.ToString() : "");
    m_starsText->SetCount(model.star);
    switch (model.type) {
        case ItemType::Currency:
        case ItemType::Chest:
            SizeAmountPicture(model);
            ShowDetails(false, true);
            break;
        case ItemType::PetFragment:
            SizeInsetPicture();
            ShowDetails(false, true);
            break;
        case ItemType::PassChest:
        case ItemType::PassVip:
            // These two kinds leave the picture's size as it is.
            ShowDetails(false, false);
            break;
        case ItemType::Skins:
            SizeInsetPicture();
            // The eye is measured by the picture, so this has to follow SizeInsetPicture().
            m_iconView->UpdateEyeSize(Icon()->GetNode().GetWidth(), Icon()->GetNode().GetHeight());
            ShowDetails(true, false);
            break;
        case ItemType::Gear:
        case ItemType::Hero:
        case ItemType::Pet:
        case ItemType::Rune:
        case ItemType::Loot:
            SizeInsetPicture();
            ShowDetails(true, false);
            break;
    }
    if (m_mask) m_mask->SetActive(model.showMask);
}

void ItemStarIconWithBackgroundView::ShowDetails(bool hasStars, bool hasAmount) {
    m_starsText->GetNode().SetActive(hasStars);
    m_currencyText->GetNode().SetActive(hasAmount);
}

void ItemStarIconWithBackgroundView::SizeAmountPicture(const Model& model) {
    if (!model.customSize) Icon()->SetNativeSize();
    engine::Node& picture = Icon()->GetNode();
    const engine::Vec2 whole = picture.GetSize(), room = GetInsetSize();
    // In a large frame, half of it would be lost; a large sprite would hide the icon's own frame.
    const float filling =
        FILLED * std::min(room.x / std::max(whole.x, 1.0f), room.y / std::max(whole.y, 1.0f));
    const engine::Vec2 size = whole * (model.isNativeSize ? 1 : std::max(0.5f, filling));
    picture.SetSize({std::min(size.x, room.x), std::min(size.y, room.y)});
}

// The margin counts on both sides: 100 wide with a margin of 8 leaves 84. It is read anew at each
// sizing, so a value from SetIconMargin() takes effect with the next one.
engine::Vec2 ItemStarIconWithBackgroundView::GetInsetSize() const {
    return {m_width - 2 * m_iconMargin, m_height - 2 * m_iconMargin};
}

void ItemStarIconWithBackgroundView::SizeInsetPicture() { Icon()->GetNode().SetSize(GetInsetSize()); }

IconSuperscriptType ItemStarIconWithBackgroundView::GetSuperscriptType(ItemType type) {
    if (type == ItemType::Skins) return IconSuperscriptType::Eye;
    return type == ItemType::PetFragment ? IconSuperscriptType::Patch : IconSuperscriptType::None;
}

// Works from m_originIconColor and not from the colour on screen, so two presses in a row don't
// darken twice and a release restores the exact colour. A channel of 255 drops to 178, as the
// fraction of 178.5 is cut off. While dimmed the picture is opaque, whatever the original alpha.
void ItemStarIconWithBackgroundView::Dim(bool isDim) {
    if (!Icon()) return;
    const auto part = [&](uint8_t value) { return isDim ? uint8_t(float(value) * DIMMED) : value; };
    const engine::Color color = m_originIconColor;
    Icon()->SetColor({part(color.r), part(color.g), part(color.b), isDim ? uint8_t(255) : color.a});
}

void ItemStarIconWithBackgroundView::InteractiveEvent(const Model& model, BaseActionView& view) {
    // The handlers outlive this call and the caller's model, so they share ownership of one copy.
    const auto shown = std::make_shared<const Model>(model);
    // `dim` has three cases: true darkens, false restores, and no value leaves the colour alone.
    // The inner lambda copies the shared pointer and the action, since the outer one refers to a
    // local variable.
    const auto answer = [&shown](std::optional<bool> dim, const ItemTouch::Action& action) {
        return [shown, dim, action](BaseActionView& touched, engine::PointerEvent& event) {
            // The handlers may sit on another type of view; that one gets the action but no
            // dimming.
            auto* icon = dynamic_cast<ItemStarIconWithBackgroundView*>(&touched);
            if (icon && dim) icon->Dim(*dim);
            if (action) action(*shown, event);
        };
    };
    const ItemTouch::Actions& actions = ItemTouch::Find(model.type);
    const bool dims = !HasOnlyTip(model.type);
    view.onPointerDown = answer(dims ? std::optional(true) : std::nullopt, actions.press);
    view.onPointerUp = answer(dims ? std::optional(false) : std::nullopt, actions.release);
    // Cleared first, so that a view reused for a kind without a click action doesn't keep the
    // click of its former item.
    view.onPointerClick = nullptr;
    if (actions.click) view.onPointerClick = answer(std::nullopt, actions.click);
}

static const engine::RegisterComponent s_itemStarIconWithBackgroundView =
    engine::ComponentFields<ItemStarIconWithBackgroundView>("ItemStarIconWithBackgroundView");

}  // namespace game
