/*
 * Lays out a row of icons of one of two kinds from parallel lists of contents. Init stores the
 * measures, and UpdateContents<T> then hides the old children, shows or makes one per picture, and
 * initialises, places, fills and wires each. The overloads of InitIcon and GetTouched hold what
 * differs between the kinds. Touches are passed on to the row's own handlers together with the
 * icon's index.
 */
#include "ui/icons/icons_view.h"

#include "engine/scene/component_type.h"
#include "ui/icons/icon_parts.h"
#include "ui/transform_extension.h"

namespace game {
namespace {

constexpr float BG_INSET = 5;
constexpr float PICTURE_INSET = 15;

// Lists may be shorter than the pictures: a missing entry becomes a default value, such as a null
// sprite or an empty title.
template <class Value>
Value At(const std::vector<Value>& values, size_t index) {
    return index < values.size() ? values[index] : Value{};
}

// `icons` sets the number of icons, so it alone is indexed without a check.
ItemStarIconWithBackgroundViewModel MakeModel(const IconsViewContents& contents, size_t index) {
    return {.type = ItemStarIconWithBackgroundViewModel::ItemType::Gear,
            .bg = At(contents.bgs, index),
            .frame = At(contents.frames, index),
            .Icon = contents.icons[index],
            .star = At(contents.stars, index),
            .count = At(contents.counts, index),
            .title = At(contents.titles, index)};
}

BaseActionView& GetTouched(ItemStarIconWithBackgroundView& icon) { return icon; }
// In the larger kind the touches land on the icon inside it, so that is where the handlers go.
BaseActionView& GetTouched(IconView2& icon) { return *icon.Icon(); }

}  // namespace

void IconsView::Init(const ViewParameters& parameters) {
    const float count = parameters[0];
    m_iconWidth = parameters[1];
    m_iconHeight = parameters[2];
    m_starSize = parameters[3];
    m_iconSpace = parameters[5];
    GetNode().GiveRect();
    // One gap fewer than icons: 4 of width 100 with a space of 10 take 430.
    GetNode().SetSize({m_iconWidth * count + m_iconSpace * (count - 1), m_iconHeight});
}

void IconsView::InitIcon(ItemStarIconWithBackgroundView& icon) const {
    icon.Init({m_iconWidth, m_iconHeight, m_starSize, 0, BG_INSET, PICTURE_INSET});
}

void IconsView::InitIcon(IconView2& icon) const {
    // 160 is the width of the texts and the two 50s are the heights of name and count; IconView2
    // doesn't read the 216.
    icon.Init({160, 216, 50, 50, m_iconWidth, m_iconHeight, m_starSize, 0, BG_INSET, PICTURE_INSET});
}

void IconsView::Place(engine::Node& icon, int index) const {
    constexpr engine::Vec2 LEFT{0, 0.5f};
    icon.SetPivot(LEFT);
    icon.SetAnchors(LEFT, LEFT);
    icon.SetSizeDelta({m_iconHeight, m_iconHeight});
    icon.SetAnchoredPosition({(m_iconHeight + m_iconSpace) * float(index), 0});
}

void IconsView::ListenTo(BaseActionView& icon, int index) {
    using Handler = OnIconPointerEventHander IconsView::*;
    // Keeps a reference that is tested on each touch, as the row may be gone by then. The handler
    // is named by member pointer and looked up at that moment, so one assigned to the row after
    // UpdateContents still counts.
    const auto tell = [row = engine::Ref(this), index](Handler handler) {
        return [row, index, handler](BaseActionView& touched, engine::PointerEvent& event) {
            if (row) ((*row).*handler)(index, touched, event);
        };
    };
    icon.onPointerDown = tell(&IconsView::onIconPointerDown);
    icon.onPointerUp = tell(&IconsView::onIconPointerUp);
    icon.onPointerClick = tell(&IconsView::onIconPointerClick);
}

template <class T>
void IconsView::UpdateContents(const IconsViewContents& contents) {
    if (!IsInited()) return;
    m_icons.clear();
    GetNode().SetActive(!contents.icons.empty());
    // Going from 5 icons to 3 leaves icon_3 and icon_4 hidden but ready for a later update. Keep
    // to one T per row, since ShowChild would add a second view to a child that has the other.
    TransformExtension::DeActiveAllChildren(GetNode());
    for (size_t i = 0; i < contents.icons.size(); ++i) {
        T& icon = ShowChild<T>(GetNode(), fmt::format("icon_{}", i));
        if (!icon.IsInited()) InitIcon(icon);
        Place(icon.GetNode(), int(i));
        icon.UpdateContents(MakeModel(contents, i));
        ListenTo(GetTouched(icon), int(i));
        m_icons.emplace_back(&icon);
    }
}

// The template's body is in this file, so other files can use just the kinds instantiated here. A
// new one needs a line here and its own InitIcon and GetTouched.
template void IconsView::UpdateContents<ItemStarIconWithBackgroundView>(const IconsViewContents&);
template void IconsView::UpdateContents<IconView2>(const IconsViewContents&);

static const engine::RegisterComponent s_iconsView = engine::ComponentFields<IconsView>("IconsView");

}  // namespace game
