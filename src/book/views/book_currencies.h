#pragma once

namespace engine {
class Node;
}

namespace game {

// The balances above every page of the collection book, as far as the player knows them yet.
void ShowBookCurrencies(engine::Node& pageRoot);

}  // namespace game
