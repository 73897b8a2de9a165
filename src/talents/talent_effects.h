#pragma once
#include <cstdint>
#include <string>

#include "app/custom_double.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBTechnologyConfig;
}

namespace game {

// What a talent changes, as its row says. Conversions are the chests that steps open.
enum class TalentType : int32_t {
    ConvertRefresh = 2,  // they come back sooner
    HeroStars = 3,       // heroes reach their stars at lower levels of the player
    HeroLevels = 4,      // heroes can rise further
    ConvertBonus = 5,    // more in one of them
    ConvertFactor = 6,   // a larger share in one of them
    ConvertTimes = 7,    // they can be opened more often
    EnergyLimit = 8,
    EnergyLimitFactor = 9,
    StepEnergy = 10,
    BuffSwitch = 13,  // switches a player buff on
    BuffRate = 14,    // and raises it
};

// What all that the player has learned adds up to. Other features ask here, and never look at talents
// themselves.
class TalentEffects : public UserGroup {
  public:
    using UserGroup::UserGroup;

    static constexpr double DEFAULT_ENERGY_LIMIT = 30'000;
    static constexpr double BASE_CONVERT_REFRESH = 28'800;  // seconds
    static constexpr double LEAST_CONVERT_REFRESH = 300;

    // The one sum behind all others: of every level that he has reached in talents of this type. Some types
    // say level by level what they apply to, a conversion or a buff; then only those levels count.
    double GetSum(TalentType type, int32_t appliesTo = 0) const;
    bool HasTalentOf(TalentType type) const;
    // Whether a talent has switched this player buff on.
    bool IsSwitchedOn(int32_t playerBuffId) const;

    // --- steps and energy
    CustomDouble GetDeltaEnergyOfStepRateByTech() const { return GetSum(TalentType::StepEnergy); }
    CustomDouble GetRewardEnergyLimitByTech() const;  // beyond the base
    // --- the chests of the day
    double GetRefreshSecondsForStepConvert() const;
    double GetRefreshSecondsRewardForStepConvertByTech() const;  // that he saves
    double GetRewardedConvertValueByTech(int32_t convertId, TalentType type) const {
        return GetSum(type, convertId);
    }
    int32_t GetConvertTimesOnlyTechRewarded(int32_t convertId) const {
        return int32_t(GetSum(TalentType::ConvertTimes, convertId));
    }
    // --- heroes
    int32_t GetHeroStarDeltaLevelByTech() const { return int32_t(GetSum(TalentType::HeroStars)); }
    bool IsStarLevelUpgradeByTech() const { return GetHeroStarDeltaLevelByTech() > 0; }
    int32_t GetHeroDeltaLevelByTech() const { return int32_t(GetSum(TalentType::HeroLevels)); }

    // The value of one line of the overview; empty for a line of no known type.
    std::string GetTechOverviewValueString(int32_t overviewType, int32_t convertId) const;

    // --- one talent at any level, whoever has learned it
    static bool IsOfType(int32_t techId, TalentType type);
    static double GetEffect(int32_t techId, int32_t level);
    // Such a value, or what it grows by, as players read it.
    static std::string ToText(int32_t techId, double effect);
};

}  // namespace game
