#pragma once
#include <cstdint>
#include <string>

#include "player/currency_price_model.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBGearConfig;
}

namespace game {

// Gear that isn't needed is sold: for coins, and with some luck for part of the material that it took.
class GearSales : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Amounts = CurrencyPriceModel::Amounts;

    // With checkBack, the dice say whether some of the material comes back.
    Amounts GetSellGearPrice(const Torvane::Game::PBGearConfig& config, int32_t level, int32_t starLevel,
                             bool checkBack) const;
    Amounts GetGearCurrency(int32_t gearId, int32_t level, int32_t starLevel, bool checkBack) const;
    // Of a piece in the bag, without the dice: nothing for any other.
    Amounts GetGearCurrency(const std::string& instanceId) const;
    // The material that may come back.
    Amounts GetSellGearBackMaterial(const Torvane::Game::PBGearConfig& config, int32_t starLevel) const;
    Amounts GetGearBackMaterial(const std::string& instanceId) const;
    // Sells a piece from the bag and gives what it brought.
    Amounts SellGear(const std::string& instanceId);

  private:
    int32_t GetBackChance(int32_t starLevel) const;
};

}  // namespace game
