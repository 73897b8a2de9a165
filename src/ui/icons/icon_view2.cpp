/*
 * Stacks a name, an icon and a count from the top edge down. Init creates the three parts, and
 * UpdateContents fills them from one model, doing nothing before that. Init adds new children on
 * each call, so callers check IsInited first.
 */
#include "ui/icons/icon_view2.h"

#include "app/color_util.h"
#include "engine/ui/text.h"
#include "ui/icons/icon_parts.h"

namespace game {
namespace {

constexpr engine::Vec2 TOP{0.5f, 1};

// Everything hangs from the upper edge, one under the other.
IconPlace FromTop(engine::Vec2 size, float distance) {
    return {.size = size, .position = {0, -distance}, .anchorMin = TOP, .anchorMax = TOP, .pivot = TOP};
}

// Lines start hidden, so nothing shows until UpdateContents has a text for them.
engine::Text* AddLine(engine::Node& node, const char* name, const IconPlace& place,
                      engine::TextAlignment alignment) {
    engine::Text* line = AddIconText(node, name, place, 28, alignment);
    line->SetColor(ColorUtil::HexColor("#e7e7f7"));
    line->GetNode().SetActive(false);
    return line;
}

}  // namespace

void IconView2::Init(const ViewParameters& parameters) {
    const float textWidth = parameters[0], nameHeight = parameters[2], countHeight = parameters[3];
    const engine::Vec2 iconSize{parameters[4], parameters[5]};
    engine::Node& node = GetNode();
    node.GiveRect();
    m_nameText =
        AddLine(node, "name", FromTop({textWidth, nameHeight}, 0), engine::TextAlignment::UpperCenter);
    // Each part starts where the previous one ends: with a name height of 50 and an icon 100 high,
    // the icon begins at 50 and the count at 150.
    m_icon = AddIconPart(node, "icon", FromTop(iconSize, nameHeight))->Add<ItemStarIconWithBackgroundView>();
    m_icon->Init({iconSize.x, iconSize.y, parameters[6], parameters[7], parameters[8], parameters[9]});
    m_countText = AddLine(node, "count", FromTop({textWidth, countHeight}, nameHeight + iconSize.y),
                          engine::TextAlignment::LowerCenter);
}

void IconView2::UpdateContents(const ItemStarIconWithBackgroundViewModel& model) {
    if (!IsInited()) return;
    m_nameText->SetText(model.title);
    m_nameText->GetNode().SetActive(true);
    m_countText->SetText(model.count.ToString());
    m_countText->GetNode().SetActive(model.count > 1);
    m_icon->UpdateContents(model);
    // The count already stands below, so the icon's own is hidden, after the update that may have
    // shown it.
    m_icon->CountText()->GetNode().SetActive(false);
}

}  // namespace game
