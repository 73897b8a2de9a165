#pragma once
#include "store/shops.h"

namespace engine {
class Node;
}

namespace game {

// The button below a shop that brings new offers: free when the shop's time is over, for gems before. The
// shop's view holds it in a <Place template="ShopRenewal" name="renewal"/>, with the time that is left.
class RefreshButton {
  public:
    static constexpr const char* PATH = "renewal/refresh";
    static constexpr int TICK = 500;  // in which the view shows it anew

    static void Show(engine::Node& view, Shop shop);
};

}  // namespace game
