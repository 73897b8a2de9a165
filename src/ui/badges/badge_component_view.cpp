/*
 * Draws the red dots and the bubble, and keeps the dots up to date. A badge that comes into view
 * builds its dot, starts to listen and asks BadgeRule; the answer goes through Show to the dot
 * itself. Messages lead along the same path as long as the badge is shown. The bubble takes no
 * part in this and asks no rule.
 */
#include "ui/badges/badge_component_view.h"

#include "app/badge_rule.h"
#include "app/enum_extension.h"
#include "app/identifies.h"
#include "app/message.h"
#include "assets/sprite_cache.h"
#include "engine/base/log.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "ui/icons/icon_parts.h"

namespace game {
namespace {

constexpr float DOT_SIZE = 20;
constexpr float BUBBLE_SIZE = 90;
}  // namespace

// ------------------------------------------------------------------------------------------------------ dot

void BadgeItemView::Init() {
    m_bg = AddIconImage(GetNode(), "bg", {});
    m_bg->SetSprite(SpriteCache::LoadCachedSprite("bg_redpoint_s"));
    UpdateSize();
}

void BadgeItemView::UpdateSize() {
    GetNode().SetSizeDelta({DOT_SIZE, DOT_SIZE});
    if (m_bg) m_bg->GetNode().SetSizeDelta({DOT_SIZE, DOT_SIZE});
}

void BadgeItemView::UpdateContent(BadgeShowType showType, float anchoredPositionX, float anchoredPositionY) {
    GetNode().SetAnchoredPosition({anchoredPositionX, anchoredPositionY});
    UpdateSize();
    // Hiding switches off the dot's own node, not the badge's, so the badge stays active and goes
    // on listening.
    GetNode().SetActive(showType == BadgeShowType::Bg);
}

// ---------------------------------------------------------------------------------------------------- badge

void BadgeComponentView::Init() {
    // Both OnActivate and Show come here, in either order and repeatedly; only the first call
    // builds the dot.
    if (m_badge) return;
    m_badge = AddIconPart(GetNode(), "badge", {})->Add<BadgeItemView>();
    m_badge->Init();
    m_badge->GetNode().SetActive(false);
}

void BadgeComponentView::SetTypeName(const std::string& name) {
    if (!EnumExtension::TryParse(name, m_type)) engine::LogWarning("there is no badge type " + name);
}

void BadgeComponentView::UpdateContent(const Message* message) {
    // No message means ask in any case. A message counts only if it names this badge's type: one
    // for Guild_Tab_Activity leaves a Home_Button_Quest badge as it is, and so does one without a
    // type.
    if (message &&
        (!message->Has(Identifies::BADGE_TYPE) || message->Get<BadgeType>(Identifies::BADGE_TYPE) != m_type))
        return;
    const BadgeRule::Answer isShown = BadgeRule::Ask(m_type, {userData, message});
    // This tests whether there is an answer, not what it says. An answer of false hides the dot,
    // while no answer leaves it as it was last set.
    if (isShown) Show(*isShown);
}

void BadgeComponentView::UpdateContent(BadgeShowType showType, float anchoredPositionX,
                                       float anchoredPositionY) {
    // Does nothing before Init; Show is the way that builds the dot first.
    if (m_badge) m_badge->UpdateContent(showType, anchoredPositionX, anchoredPositionY);
}

void BadgeComponentView::OnActivate() {
    BaseView::OnActivate();
    Init();
    Listen<&BadgeComponentView::OnUpdateBadge>(MessageType::View_UpdateBadge);
    Listen<&BadgeComponentView::OnGuildChanged>(MessageType::View_Guild_UpdateBadge);
    Listen<&BadgeComponentView::OnLevelUp>(MessageType::Model_User_LevelUp);
    // Comes at each activation, since the listeners are gone while the badge is hidden and it may
    // have missed messages.
    UpdateContent(nullptr);
}

void BadgeComponentView::OnGuildChanged(Message&) {
    // Passes no message on, which skips the type check in UpdateContent; the rule then gets none
    // either.
    if (m_type == BadgeType::Guild_Tab_Activity) UpdateContent(nullptr);
}

void BadgeComponentView::OnLevelUp(Message&) {
    if (m_type == BadgeType::Home_Button_Quest) UpdateContent(nullptr);
}

// --------------------------------------------------------------------------------------------------- bubble

void BadgeIconComView::OnCreate() {
    engine::Image* bubble = AddIconImage(GetNode(), "Flag", {.size = {BUBBLE_SIZE, BUBBLE_SIZE}});
    bubble->SetSprite(SpriteCache::LoadCachedSprite("bg_shop_bobble"));
    m_bgRect = &bubble->GetNode();
    // The anchors are shares of the bubble: of 90 units, the check takes 0.66 or 59.4 in width and
    // 0.67 or 60.3 in height. The zero offsets below make it fill just that area.
    m_checkImage =
        AddIconImage(*m_bgRect, "Check", {.anchorMin = {0.17f, 0.27f}, .anchorMax = {0.83f, 0.94f}});
    m_checkImage->GetNode().SetOffsets({0, 0}, {0, 0});
    m_bgRect->SetActive(false);
}

void BadgeIconComView::UpdateContent(const Message* message) {
    // Only a call without a message hides the bubble; a real message changes nothing.
    if (!message && m_bgRect) m_bgRect->SetActive(false);
}

static const engine::RegisterComponent s_badgeComponentView =
    engine::ComponentFields<BadgeComponentView>("BadgeComponentView")
        .Field("type", &BadgeComponentView::SetTypeName)
        .Field("userData", &BadgeComponentView::userData);
static const engine::RegisterComponent s_badgeIconComView =
    engine::ComponentFields<BadgeIconComView>("BadgeIconComView");

}  // namespace game
