/*
 * Turns the talents a player has learned into numbers and into the texts that show them. Sum adds
 * up the levels of one config row; GetSum runs it over all learned talents of a type, and the
 * energy, chest and hero values are built on GetSum. The static methods need no player and answer
 * for one talent at a given level. Nothing is cached, so a new level counts at the next call.
 */
#include "talents/talent_effects.h"

#include <algorithm>
#include <cmath>

#include "app/count_down.h"
#include "app/percentage_custom_format.h"
#include "player/user_model.h"
#include "proto/talents_config.pb.h"
#include "steps/player_buffs.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "talents/talent_models.h"

namespace game {
namespace {

using Torvane::Game::PBTechnologyConfig;

// Also the default of GetSum, so an id of 0 can't be asked for on its own.
constexpr int32_t ANYTHING = 0;
constexpr double STEP_ENERGY_SHOWN = 10;  // a new player gets a tenth of an energy for a step

// Levels and stars are whole: of each step, only the whole part counts.
bool IsWhole(TalentType type) { return type == TalentType::HeroStars || type == TalentType::HeroLevels; }

// Entry i of the columns belongs to level i + 1, and a level beyond the longer column adds
// nothing. Values 5, 5 and 10 give 10 at level 2 and 20 at level 3.
double Sum(const PBTechnologyConfig& row, int32_t level, int32_t appliesTo) {
    const TalentType type{row.technologytypeid()};
    const Column a(row.technologyparametera());
    const Column b(row.technologyparameterb());
    double sum = 0;
    for (int32_t i = 0; i < std::min(level, std::max(a.Count(), b.Count())); ++i) {
        if (appliesTo != ANYTHING && a.Get(i) != appliesTo) continue;
        // For this type the amount itself stands in column a; elsewhere a says what the level
        // applies to, and b holds the amount.
        const double value = type == TalentType::ConvertRefresh ? a.Get(i) : b.Get(i);
        // Cut level by level, not at the end: two steps of 1.5 give 2, not 3.
        sum += IsWhole(type) ? std::trunc(value) : value;
    }
    return sum;
}

// Fifteen digits hide the noise of binary fractions: 0.1 + 0.2 reads 0.3.
std::string Plain(double value) { return fmt::format("{:.15g}", value); }

}  // namespace

double TalentEffects::GetSum(TalentType type, int32_t appliesTo) const {
    double sum = 0;
    for (const auto& talent : model().techs)
        if (const auto* row = talent->config(); row && row->technologytypeid() == int32_t(type))
            sum += Sum(*row, talent->level, appliesTo);
    return sum;
}

bool TalentEffects::HasTalentOf(TalentType type) const {
    return std::ranges::any_of(model().techs, [&](const auto& talent) { return IsOfType(talent->id, type); });
}

bool TalentEffects::IsSwitchedOn(int32_t playerBuffId) const {
    return std::ranges::any_of(model().techs, [&](const auto& talent) {
        // IsOfType has to come first: it makes sure that the row exists before config() is
        // dereferenced.
        return IsOfType(talent->id, TalentType::BuffSwitch) &&
               Column(talent->config()->technologyparametera()).Get(0) == playerBuffId;
    });
}

CustomDouble TalentEffects::GetRewardEnergyLimitByTech() const {
    // The factor works on the base too, after the flat part: 2000 more and a factor of 0.1 make
    // 32000 * 1.1 = 35200, so 5200 beyond the base.
    const double limit = (DEFAULT_ENERGY_LIMIT + GetSum(TalentType::EnergyLimit)) *
                         (1 + GetSum(TalentType::EnergyLimitFactor));
    return limit - DEFAULT_ENERGY_LIMIT;
}

double TalentEffects::GetRefreshSecondsForStepConvert() const {
    return std::max(BASE_CONVERT_REFRESH - GetSum(TalentType::ConvertRefresh), LEAST_CONVERT_REFRESH);
}

// Taken from the bounded time, so the saving shown stops at 28800 - 300 = 28500 seconds, however
// large the sum.
double TalentEffects::GetRefreshSecondsRewardForStepConvertByTech() const {
    return BASE_CONVERT_REFRESH - GetRefreshSecondsForStepConvert();
}

std::string TalentEffects::GetTechOverviewValueString(int32_t overviewType, int32_t convertId) const {
    switch (overviewType) {
        case 2:
            return Util::ToCountDownFormatString(GetRefreshSecondsRewardForStepConvertByTech());
        case 3:
            return GetRewardEnergyLimitByTech().ToString();
        case 4:
            // The factor is a share on top: a bonus of 200 with 0.5 gives 300.
            return Plain(GetSum(TalentType::ConvertBonus, convertId) *
                         (GetSum(TalentType::ConvertFactor, convertId) + 1));
        case 5:
            return std::to_string(GetConvertTimesOnlyTechRewarded(convertId));
        case 6:
            return std::to_string(GetHeroStarDeltaLevelByTech());
        case 7:
            return std::to_string(GetHeroDeltaLevelByTech());
        case 8:
            return PercentageCustomFormat::ToPercentage(GetSum(TalentType::StepEnergy) * STEP_ENERGY_SHOWN);
        case 9:
            return PercentageCustomFormat::ToPercentage(
                player<PlayerBuffs>().GetPlayerBuffForStep(PlayerBuffs::FIRST_STEPS, false));
        default:
            return "";
    }
}

bool TalentEffects::IsOfType(int32_t techId, TalentType type) {
    const auto* row = GetConfig<PBTechnologyConfig>(techId);
    return row && row->technologytypeid() == int32_t(type);
}

double TalentEffects::GetEffect(int32_t techId, int32_t level) {
    const auto* row = GetConfig<PBTechnologyConfig>(techId);
    return row ? Sum(*row, level, ANYTHING) : 0;
}

// The step energy is scaled as in line type 8 of the overview, and both must stay alike: 0.01 more
// energy for a step reads as 10 percent.
std::string TalentEffects::ToText(int32_t techId, double effect) {
    if (IsOfType(techId, TalentType::BuffRate)) return PercentageCustomFormat::ToPercentage(effect);
    if (IsOfType(techId, TalentType::StepEnergy))
        return PercentageCustomFormat::ToPercentage(effect * STEP_ENERGY_SHOWN);
    return Plain(effect);
}

}  // namespace game
