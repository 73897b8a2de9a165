#pragma once
#include <functional>
#include <string>

#include "player/currency_price_model.h"
#include "ui/base_view.h"

namespace game {

struct MinePlaceItemCellViewModel {
    std::string placeName, iconName;
    std::string desc;  // what is found there, or how the mine opens
    bool active = false;
    std::string buttonText;  // none without one
    CurrencyPriceModel price;
    bool showUnlockPrivilege = false;  // the collection book opens the next mine more often
    bool showMinePrivilege = false;    // or finds more fragments here
    std::function<void()> clickedEvent;
};

// A mine, and what the player can do there: dig, or open it.
class MinePlaceItemCellView : public BaseView {
  public:
    void UpdateContent(const MinePlaceItemCellViewModel& model);

  private:
    void ShowPrivileges(const MinePlaceItemCellViewModel& model);
};

}  // namespace game
