#pragma once
#include "ui/icons/item_star_icon_with_background_view.h"

namespace game {

struct SoldItemWithBackgroudViewModel {
    ItemStarIconWithBackgroundViewModel itemModel;
    bool isSoldout = false;
};

// An item icon that can wear a grey bar and the stamp "sold out".
class SoldItemWithBackgroudView : public BaseView {
  public:
    // `parameters` are those of the icon's Init().
    void Init(const ViewParameters& parameters);
    bool IsInited() const { return bool(m_view); }
    void UpdateContents(const SoldItemWithBackgroudViewModel& model);
    ItemStarIconWithBackgroundView* Item() const { return m_view.Get(); }

  private:
    engine::Ref<ItemStarIconWithBackgroundView> m_view;
    engine::Ref<engine::Node> m_bgSell;
    engine::Ref<engine::Node> m_Sell;
};

}  // namespace game
