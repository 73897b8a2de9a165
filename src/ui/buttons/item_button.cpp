/*
 * Builds picture buttons in code, from an empty node, and lines them up in a bar. ItemButton::Init
 * makes the touch area, ground, icon and badge; the other methods work on the references it leaves
 * behind. The bar first stores its types and look in Begin, since AddPlace and SetupButton index
 * into them, then makes one child for each type and hooks its click to OnButtonClicked. That
 * method swaps the grounds, remembers the type and tells the owner.
 */
#include "ui/buttons/item_button.h"

#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "ui/badges/badge_component_view.h"
#include "ui/badges/badge_types.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/icon_parts.h"

namespace game {
namespace {

using engine::Vec2;

// Anchors as fractions of the parent, with y counting upwards: 1 is the top edge.
constexpr Vec2 TOP_LEFT{0, 1}, TOP_RIGHT{1, 1}, BOTTOM_LEFT{0, 0};

}  // namespace

void ItemButton::Init(float width, float height, BadgeType type, const engine::Edges& iconOffset,
                      const std::string&, bool badgeLeft) {
    engine::Node& node = GetNode();
    node.GiveRect();
    node.SetSize({width, height});
    node.Add<engine::Image>()->SetColor({255, 255, 255, 0});  // takes the touches
    m_actionButton = node.Add<ButtonCom>();

    m_bg = AddIconImage(node, "bg", {.size = {width, height}});
    m_bg->SetKeepAspect(false);
    m_bg->SetMode(engine::ImageMode::Sliced);
    // The offsets shrink the icon and shift it by their difference: with width 100, left 10 and
    // right 20 it is 70 wide at x = -10. Equal offsets leave it at 0.
    m_icon = AddIconImage(
        node, "icon",
        {.size = {width - iconOffset.left - iconOffset.right, height - iconOffset.top - iconOffset.bottom},
         .position = {iconOffset.left - iconOffset.right, iconOffset.bottom - iconOffset.top}});
    // The badge comes last, after ground and icon. On a button of 100 by 100 it is 30 wide and 25
    // high, unless its type takes the whole button.
    CreateBadge(type, {0.3f * width, 0.25f * height}, badgeLeft);
    // The target is the icon and not the node's own image, which is fully transparent.
    m_actionButton->SetTarget(m_icon);
}

void ItemButton::CreateBadge(BadgeType type, Vec2 size, bool isLeft) {
    const Vec2 whole = GetNode().GetSize();
    // These two types get another kind of view, as large as the button, and ignore both size and
    // isLeft. From the top left corner it is moved by half the size, so for 100 by 80 to (50,
    // -40), the middle of the button.
    if (type == BadgeType::Home_Button_Quest || type == BadgeType::Home_Button_Shop) {
        m_badge = AddIconPart(GetNode(), "badge",
                              {.size = whole,
                               .position = {whole.x / 2, -whole.y / 2},
                               .anchorMin = TOP_LEFT,
                               .anchorMax = TOP_LEFT});
        m_badge->Add<BadgeIconComView>()->SetType(type);
        return;
    }
    // With this pivot the badge's top is level with the button's, and half of its width sticks out
    // over the left edge.
    const IconPlace left{.size = size, .anchorMin = TOP_LEFT, .anchorMax = TOP_LEFT, .pivot = {0.5f, 1}};
    m_badge = AddIconPart(GetNode(), "badge", isLeft ? left : AtCorner(TOP_RIGHT, {-4, -6}, size));
    m_badge->Add<BadgeComponentView>()->SetType(type);
}

void ItemButton::UpdateContents(engine::SpriteRef icon, engine::SpriteRef bg) {
    // Before Init both references are empty, and the call does nothing.
    if (m_icon) m_icon->SetSprite(std::move(icon));
    if (m_bg) m_bg->SetSprite(std::move(bg));
}

// Needs Init first, as that makes the button used here.
engine::Event<>& ItemButton::onClick() { return m_actionButton->GetOnClick(); }

IBadgeCom* ItemButton::badge() const {
    if (!m_badge) return nullptr;
    // CreateBadge adds one of two views, depending on the type, so both have to be tried.
    if (auto* bubble = m_badge->Get<BadgeIconComView>()) return bubble;
    return m_badge->Get<BadgeComponentView>();
}

// ------------------------------------------------------------------------------------------------------ bar

void ItemButtonsBar::Begin(std::vector<ViewItemType> itemTypes, Look look) {
    m_types = std::move(itemTypes);
    m_look = std::move(look);
    const float count = float(m_types.size());
    GetNode().GiveRect();
    // There is one gap fewer than there are buttons: three of width 100 with a space of 10 take
    // 320.
    GetNode().SetSize(
        {m_look.itemButtonWidth * count + m_look.itemButtonSpace * (count - 1), m_look.itemButtonHeight});
}

engine::Node* ItemButtonsBar::AddPlace(size_t index) {
    const ViewItemType type = m_types[index];
    engine::Node* place = AddIconPart(GetNode(), std::string(BadgeTypes::GetName(type)), {});
    if (type == ViewItemType::Home) place->SetTag("HomeButton");
    return place;
}

void ItemButtonsBar::SetupButton(ItemButton& button, size_t index, const std::string& title) {
    const ViewItemType type = m_types[index];
    button.Init(m_look.itemButtonWidth, m_look.itemButtonHeight, BadgeTypes::GetBadgeType(type),
                m_look.iconOffset, title);
    // Holds one button for each type. If a type is listed twice, both are made, but only the later
    // one is found here and changes its ground.
    m_buttons[type] = &button;
    button.onClick().Add([this, type] { OnButtonClicked(type); });
    button.UpdateContents(SpriteCache::GetButtonIconSprite(type), m_look.bgSprite);
    // One of the two grounds is enough to keep the background, since a click switches between
    // them.
    if (!m_look.bgSprite && !m_look.bgSelectedSprite) button.bg()->GetNode().SetActive(false);
    if (button.badge()) button.badge()->UpdateContent(nullptr);

    engine::Node& node = button.GetNode();
    // With pivot and anchors at the bottom left, x counts from the bar's left edge: with width 100
    // and space 10, index 2 stands at 220.
    node.SetPivot(BOTTOM_LEFT);
    node.SetAnchors(BOTTOM_LEFT, BOTTOM_LEFT);
    node.SetAnchoredPosition({float(index) * (m_look.itemButtonWidth + m_look.itemButtonSpace), 0});
}

// Also runs without a touch, through AutoClickItemButton. A type that the bar lacks gives all
// buttons the plain ground, but is still stored and reported.
void ItemButtonsBar::OnButtonClicked(ViewItemType buttonType) {
    for (const auto& [type, button] : m_buttons)
        if (button && button->bg())
            button->bg()->SetSprite(type == buttonType ? m_look.bgSelectedSprite : m_look.bgSprite);
    m_activeButtonType = buttonType;
    // Calls a copy, so the handler may replace onClick while it runs. The new type is stored
    // before, so the handler already sees it as active.
    if (const auto clicked = onClick) clicked(buttonType);
}

static const engine::RegisterComponent s_itemButtonsBar =
    engine::ComponentFields<ItemButtonsBar>("ItemButtonsBar");

}  // namespace game
