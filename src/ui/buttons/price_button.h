#pragma once
#include <string>

#include "player/currency_price_model.h"

namespace game {

class CommonButton;

// What a button says that makes something better for a price: what it does and what that costs, in a warning
// colour while the player can't pay; dark while something else is missing; or that there is nothing more to
// get.
struct PriceButtonModel {
    std::string title;
    CurrencyPriceModel price;
    bool isAvailable = true;
    bool isMax = false;
    std::string maxText = {};  // "MAX" without one
    bool isGreen = true;       // else purple
};
void ShowPriceButton(CommonButton& button, const PriceButtonModel& model);
// One whose price stands elsewhere on the page: it is dark while the player can't pay.
void ShowPriceButton(CommonButton& button, PriceButtonModel model, bool isAfforded);

}  // namespace game
