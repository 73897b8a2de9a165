#pragma once
#include <string>
#include <vector>

#include "ui/icons/icon_view2.h"

namespace game {

// What a row of icons shows: entry N of each list belongs to icon N. `icons` says how many there are; the
// other lists may be shorter, and what they lack isn't shown.
struct IconsViewContents {
    std::vector<std::string> titles;
    std::vector<engine::SpriteRef> bgs;
    std::vector<engine::SpriteRef> icons;
    std::vector<engine::SpriteRef> frames;
    std::vector<int> stars;
    std::vector<CustomDouble> counts;
};

// A row of icons from left to right, such as the rewards of a stage. The page says in the three events below
// what a touch does; they get the icon's index.
class IconsView : public BaseActionView {
  public:
    using OnIconPointerEventHander =
        engine::Delegate<void(int index, BaseActionView&, engine::PointerEvent&)>;
    OnIconPointerEventHander onIconPointerDown;
    OnIconPointerEventHander onIconPointerUp;
    OnIconPointerEventHander onIconPointerClick;

    // Takes, in this order: the number of icons that fit into the row, their width, their height, the size of
    // their stars, an unused value, and the gap between two icons.
    void Init(const ViewParameters& parameters) override;
    bool IsInited() const override { return m_iconHeight > 0; }

    // Shows the icons as views of type T: ItemStarIconWithBackgroundView, or IconView2, which has a name and
    // a count. Hides the row when there are no icons.
    template <class T>
    void UpdateContents(const IconsViewContents& contents);
    // Does nothing: this is for views of a single item.
    void UpdateContents(const ItemStarIconWithBackgroundViewModel&) override {}

    const std::vector<engine::Ref<BaseActionView>>& GetIcons() const { return m_icons; }

  private:
    void InitIcon(ItemStarIconWithBackgroundView& icon) const;
    void InitIcon(IconView2& icon) const;
    void Place(engine::Node& icon, int index) const;
    void ListenTo(BaseActionView& icon, int index);

    std::vector<engine::Ref<BaseActionView>> m_icons;
    float m_iconSpace = 0;
    float m_iconWidth = 0;
    float m_iconHeight = 0;
    float m_starSize = 0;
};

}  // namespace game
