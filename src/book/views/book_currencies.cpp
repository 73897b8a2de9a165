/*
 * Fills the currency bar below a page's root with gems, energy and coins; without a bar nothing
 * happens.
 */
#include "book/views/book_currencies.h"

#include "engine/scene/node.h"
#include "player/currency_type.h"
#include "ui/currencies/currency_bar.h"

namespace game {

void ShowBookCurrencies(engine::Node& pageRoot) {
    if (auto* bar = pageRoot.Find<CurrencyBar>("CurrencyBar"))
        bar->Show({CurrencyType::GEM, CurrencyType::ENERGY, CurrencyType::COIN});
}

}  // namespace game
