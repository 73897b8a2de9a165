#pragma once
#include "ui/icons/item_star_icon_with_background_view.h"

namespace game {

// An item icon with its name above and its count below.
class IconView2 : public BaseActionView {
  public:
    // Name width, unused, name height, count height, icon width, icon height, star size, size of the amount,
    // inset of the background, inset of the picture.
    void Init(const ViewParameters& parameters) override;
    bool IsInited() const override { return m_nameText && m_icon && m_countText; }
    void UpdateContents(const ItemStarIconWithBackgroundViewModel& model) override;
    ItemStarIconWithBackgroundView* Icon() const { return m_icon.Get(); }

  private:
    engine::Ref<engine::Text> m_nameText;
    engine::Ref<ItemStarIconWithBackgroundView> m_icon;
    engine::Ref<engine::Text> m_countText;
};

}  // namespace game
