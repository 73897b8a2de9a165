#include "steps/energy.h"

#include <algorithm>

#include "ads/ad_controller.h"
#include "app/badge_rule.h"
#include "player/currency_type.h"
#include "player/day_change.h"
#include "player/flag_model.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "proto/player_config.pb.h"
#include "steps/step_controller.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "storage/config_access.h"
#include "talents/talent_effects.h"

namespace game {
namespace {

constexpr double RATE_STAMINA_RECOVERY = 1.0 / 480;  // points a second

}  // namespace

CustomDouble Energy::GetBaseEnergyFromSteps(int32_t steps) const {
    const auto* level = GetConfig<Torvane::Game::PBPlayerLevelConfig>(model().UserLevel());
    return level ? level->converttoenergynum() * steps : 0;
}

CustomDouble Energy::GetEnergyFromSteps(int32_t steps) const {
    return GetBaseEnergyFromSteps(steps) + player<TalentEffects>().GetDeltaEnergyOfStepRateByTech() * steps;
}

void Energy::UpdateTodayEnergyRate() {
    StepActivity& today = player<StepDays>().GetTodayActivity();
    today.energyRate = GetEnergyFromSteps(1);
    player<StepDays>().SaveStepActivity(today);
}

CustomDouble Energy::GetEnergyLimit() const {
    return TalentEffects::DEFAULT_ENERGY_LIMIT + player<TalentEffects>().GetRewardEnergyLimitByTech();
}

float Energy::GetEnergyLimitProgress() const {
    const double full = player<Wallet>().GetCurrencyCount(CurrencyType::ENERGY) / GetEnergyLimit();
    return float(std::clamp(full, 0.0, 1.0));
}

double Energy::GetRefreshSecondsForStepConvert() const {
    return player<TalentEffects>().GetRefreshSecondsForStepConvert();
}

bool Energy::HasActivityStepConvertEnergy() {
    const StepActivity& today = player<StepDays>().GetTodayActivity();
    return std::ranges::any_of(model().stepActivities, [&](const auto& day) {
        return day->date != today.date && StepDays::CheckActivityDayValidState(day->date) &&
               day->HasValidStepsToConvertEnergy() && player<StepController>().GetStepEnergy(*day) >= 1;
    });
}

double Energy::GetMissingStamina() const {
    return model().staminaLimit - double(player<Wallet>().GetCurrencyCount(CurrencyType::STAMINA));
}

void Energy::HandleStaminaBusinessLogic(double totalDeltaSeconds) {
    const double missing = GetMissingStamina();
    if (!(missing > 0)) return;
    const double gain = std::min(missing, totalDeltaSeconds * RATE_STAMINA_RECOVERY);
    player<Wallet>().EarnCurrency(CurrencyType::STAMINA, gain, false);
    if (player<Wallet>().IsCurrencyFull(CurrencyType::STAMINA))
        BadgeRule::RefreshHome(BadgeID::HomeButton_Adventure_New);
}

double Energy::GetNeedSecondsToFillStamina() const {
    return std::max(GetMissingStamina(), 0.0) / RATE_STAMINA_RECOVERY;
}

bool Energy::CanGetStaminaFromWatchAd() const {
    return model().flagModel.watchAdDayForStamina != player<DayChange>().GetDay() &&
           AdController::Instance().HasAd();
}

}  // namespace game
