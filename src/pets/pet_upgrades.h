#pragma once
#include <cstdint>

#include "app/custom_double.h"
#include "player/currency_price_model.h"
#include "player/user_context.h"

namespace game {

struct PetModel;

// What can be asked of a pet, and what stands in the way.
enum class PetCheckUpgradeState : int32_t {
    MAX_LEVEL_LIMITED = 0,
    MAX_STAR_LEVEL_LIMITED = 1,
    SRAR_LEVEL_LIMITED = 2,    // its star allows no higher level
    PLAYER_LEVEL_LIMITED = 3,  // the player's own level is too low for the next star
    NOT_ENOUGHT_CURRENCY = 4,
    NOT_ENOUGHT_FRAME = 5,  // fragments
    UPGRADEABLE = 6,
};

// How pets grow: levels for coins, stars for fragments and with a bit of luck, and new variations for gems.
// Win or lose, a pet that tries for a star begins again at its first level.
class PetUpgrades : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // --- levels
    PetCheckUpgradeState UpgradePetLevelEnable(const PetModel& pet) const;
    // Does nothing unless it can.
    void UpgradePetLevel(PetModel& pet);
    static CurrencyPriceModel GetPriceUpgradePetLevel(int32_t petLevel, int32_t deltaLevel);
    // The highest level at this star.
    int32_t GetPetStarLeveLimit(int32_t starLevel) const;
    static int32_t GetMaxPetLevel();

    // --- stars
    PetCheckUpgradeState UpgradePetStarEnable(const PetModel& pet) const;
    // 1 for a new star, 0 when it failed, -1 when it can't be tried.
    int32_t UpgradePetStarLevel(PetModel& pet);
    // The price in fragments of the pet.
    static CustomDouble GetFragmentUpgradePetStar(int32_t petStar, int32_t deltaStar, int32_t petId);
    // The level of the player that the next star takes.
    int32_t GetPetStarUpgradeNeedLevel(int32_t starLevel) const;
    // What the pet book adds to the chance.
    double GetPetRebornProbByPrivilege() const;
    double GetStarupSuccessRate(const PetModel& pet) const;  // without that; -1 at the highest star
    // The chance now, and before the last failure; both 0 at the highest star.
    void GetPetUpgradeSuccessPercentInterval(const PetModel& pet, double& beforePercentNumber,
                                             double& afterPercentNumber) const;
    static int32_t GetMaxPetStarLevel();

    // --- variations
    // Empty when nothing can be drawn.
    static CurrencyPriceModel GetRefreshVariationPrice(const PetModel& pet);
    // False, and nothing is spent, when he can't pay or nothing would change.
    bool RefreshVariation(PetModel& pet);
    // Whether this star opens another one.
    static bool HasNewPetVariationProprty(int32_t petId, int32_t petStar);

  private:
    int32_t GetKeptLevel(const PetModel& pet) const;
    CustomDouble GetFragmentsBack(CustomDouble cost) const;
};

}  // namespace game
