#pragma once
#include <vector>

#include "ui/base_view.h"
#include "ui/icons/items_layout_view_model.h"

namespace game {

// Shows a set of items as icons: its children "item_0", "item_1" and so on. Where they stand is up to the
// layout beside it on the page.
class ItemsLayoutView : public BaseView {
  public:
    using ItemModels = std::vector<ItemStarIconWithBackgroundViewModel>;

    void UpdateLayoutContent(const ItemsLayoutViewModel& layoutModel);
    // `parameters` are those of the icon's Init().
    void UpdateLayoutContent(const ItemModels& itemModels, const ViewParameters& parameters);
    // The player has been given all this: the currencies go to his balances.
    void LetCurrenciesFly() const;

  private:
    ItemModels m_items;
};

// The same, with a name above each icon.
class ItemsLayoutWithNameView : public ItemsLayoutView {
  public:
    void UpdateLayoutWithName(const ItemsLayoutWithNameViewModel& model);
};

}  // namespace game
