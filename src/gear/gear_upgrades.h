#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "player/currency_price_model.h"
#include "player/user_context.h"

namespace Torvane::Game {
class DoubleEntry;
}

namespace game {

struct GearModel;
struct HeroModel;
template <class Entry>
class Column;

// The currencies that this type of gear takes for a star, in these amounts.
CurrencyPriceModel::Amounts GetGearMaterial(int32_t gearTypeId,
                                            const Column<Torvane::Game::DoubleEntry>& amounts);

// Gear gets better for coins, level by level, and for stones, star by star.
class GearUpgrades : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Piece = std::shared_ptr<GearModel>;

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

  private:
    // After a piece has changed, the values of the hero who wears it follow. Nobody for one in the bag.
    std::shared_ptr<HeroModel> RefreshWearer(const GearModel& gear) const;
    bool IsAtLevelLimit(const GearModel& gear) const;
    bool HasNextStar(int32_t starLevel) const;
    bool CanStarUp(const GearModel& gear) const;
    void HandleGearEvolve(const std::string& instanceId, int32_t toStarLevel);

    std::vector<Piece> m_cacheGearModels;                       // each once
    std::vector<std::shared_ptr<HeroModel>> m_cacheHeroModels;  // those who wear such a piece; each once
};

}  // namespace game
