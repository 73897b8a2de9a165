#include "store/market.h"

#include "app/identifies.h"
#include "home/door.h"

namespace game {

void EnterMarket(MarketTab tab) {
    ItemMap params;
    params.Set(Identifies::MAKET_TAB_INDEX, tab);
    Door::Enter(Place::Market, params);
}

}  // namespace game
