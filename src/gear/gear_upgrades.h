#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "player/currency_price_model.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBGearConfig;
}

namespace game {

struct GearModel;
struct HeroModel;

// Gear gets better for coins, level by level, and for stones, star by star; what isn't needed is sold.
class GearUpgrades : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Piece = std::shared_ptr<GearModel>;
    using Amounts = CurrencyPriceModel::Amounts;

    // --- levels
    int32_t GetGearLevelLimit(int32_t starLevel) const;
    int32_t GetGearDeltaLevelByPrivilege() const;
    CurrencyPriceModel GetGearUpdateLevelRequire(const GearModel& gear) const;
    bool CanGearLevelUp(const GearModel& gear) const;
    // Pays a level, or tells the player why not. The piece may be worn. Without needSave it is written with
    // the next save of the wallet.
    bool UpdateGearLevel(const Piece& gear, bool needSave);
    // Saves the levels that wait for it, and the coins that they have cost.
    void SaveCacheGearContents();
    // The wallet's share of that.
    void WriteCachedGears();

    // --- stars
    // The most that a piece can have, with what the gear book adds.
    int32_t GetGearStarLevelLimit() const;
    int32_t GetGearDeltaStarLevelByPrivilege() const;
    // The player's level that the next star takes.
    int32_t GetGearStarUpgradeNeedLevel(int32_t starLevel) const;
    CurrencyPriceModel GetGearUpdateStarLevelRequire(const GearModel& gear) const;
    // Asks the server for a star; only with its yes the piece gets it and the player pays.
    void UpdateGearStarLevel(const GearModel& gear);
    // What the piece can become: a copy at its highest stars and level.
    GearModel GetMaxLevelGearModel(const GearModel& gear) const;

    // --- selling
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
    struct Wearer {
        std::shared_ptr<HeroModel> hero;  // nobody for a piece in the bag
        int32_t location = 0;
    };
    Wearer FindWearer(const GearModel& gear) const;
    // Takes a worn piece off while it changes: the hero's values follow it.
    template <class Change>
    Wearer ChangeGear(const Piece& gear, Change change);
    bool IsAtLevelLimit(const GearModel& gear) const;
    bool HasNextStar(int32_t starLevel) const;
    bool CanStarUp(const GearModel& gear) const;
    void HandleGearEvolve(const std::string& instanceId, int32_t toStarLevel);
    int32_t GetBackChance(int32_t starLevel) const;

    std::vector<Piece> m_cacheGearModels;                       // each once
    std::vector<std::shared_ptr<HeroModel>> m_cacheHeroModels;  // those who wear such a piece; each once
};

}  // namespace game
