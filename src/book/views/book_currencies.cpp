#include "book/views/book_currencies.h"

#include "engine/scene/node.h"
#include "player/currency_type.h"
#include "player/feature_gates.h"
#include "ui/currencies/currency_bar.h"

namespace game {

void ShowBookCurrencies(engine::Node& pageRoot) {
    using Button = CurrencyBarViewModel::ButtonType;
    if (auto* bar = pageRoot.Find<CurrencyBar>("CurrencyBar"))
        bar->Init(player<FeatureGates>().GenerateCurrencyBarModelByFunction(
            {.normalTypes = {CurrencyType::GEM, CurrencyType::ENERGY, CurrencyType::COIN},
             .normalButtonTypes = {Button::Add, Button::Get, Button::Get}}));
}

}  // namespace game
