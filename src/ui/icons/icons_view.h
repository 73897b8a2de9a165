#pragma once
#include <string>
#include <vector>

#include "ui/icons/icon_view2.h"

namespace game {

// What a row of icons shows, icon by icon. There are as many as there are icons; what another list lacks
// stays empty.
struct IconsViewContents {
    std::vector<std::string> titles;
    std::vector<engine::SpriteRef> bgs;
    std::vector<engine::SpriteRef> icons;
    std::vector<engine::SpriteRef> frames;
    std::vector<int> stars;
    std::vector<CustomDouble> counts;
};

// A row of icons, placed by itself from left to right. A touch on one is told with its number; what it does
// is up to the page.
class IconsView : public BaseActionView {
  public:
    using OnIconPointerEventHander =
        engine::Delegate<void(int index, BaseActionView&, engine::PointerEvent&)>;
    OnIconPointerEventHander onIconPointerDown;
    OnIconPointerEventHander onIconPointerUp;
    OnIconPointerEventHander onIconPointerClick;

    // The icons that it is sized for, icon width, icon height, star size, unused, gap.
    void Init(const ViewParameters& parameters) override;
    bool IsInited() const override { return m_iconHeight > 0; }

    // T is the kind of icon: ItemStarIconWithBackgroundView, or IconView2 with name and count. Without icons
    // the whole row is hidden.
    template <class T>
    void UpdateContents(const IconsViewContents& contents);
    // A row can't show a single item.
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
