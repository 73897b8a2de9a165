/*
 * Turns a PriceButtonModel into calls on a CommonButton. Both overloads set the style through
 * ShowStyle first and then fill in title and price, each in its own way.
 */
#include "ui/buttons/price_button.h"

#include "app/texts.h"
#include "ui/buttons/common_button.h"

namespace game {
namespace {

constexpr const char* WHITE = "FFFFFFFF";
constexpr const char* MISSING = "EE6E24FF";

void ShowStyle(CommonButton& button, const PriceButtonModel& model) {
    button.Init();
    button.SetButtonStyle(
        {.isMax = model.isMax, .isAvailable = model.isAvailable, .isGreenBackgound = model.isGreen},
        CommonButton::ENABLE_COLOR, CommonButton::DISABLE_COLOR);
    button.SetMaxText(model.maxText.empty() ? GetText("rpg.common.MAX") : model.maxText);
}

}  // namespace

void ShowPriceButton(CommonButton& button, const PriceButtonModel& model) {
    ShowStyle(button, model);
    // At the maximum there is nothing left to buy, so the title is emptied.
    button.SetTitle(model.isMax ? "" : model.title);
    button.SetPrice(model.price, WHITE, MISSING);
}

void ShowPriceButton(CommonButton& button, PriceButtonModel model, bool isAfforded) {
    // The model is a copy, so the caller's stays as it was. Being affordable can't light up a
    // button that is unavailable for another reason.
    model.isAvailable &= isAfforded;
    ShowStyle(button, model);
    button.SetTitle("");
    // The title takes the place of the price, always in white; model.price is not used.
    button.SetPrice(model.title, WHITE);
}

}  // namespace game
