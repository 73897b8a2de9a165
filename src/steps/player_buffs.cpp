#include "steps/player_buffs.h"

#include "app/date_time_util.h"
#include "proto/player_config.pb.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "storage/config_access.h"
#include "talents/talent_effects.h"

namespace game {

bool PlayerBuffs::IsPlayerBuffActive(int32_t playerBuffId) const {
    const TalentEffects& talents = player<TalentEffects>();
    switch (playerBuffId) {
        case FIRST_STEPS:
            return talents.IsSwitchedOn(playerBuffId);
        case BETTER_STEPS:
            return talents.HasTalentOf(TalentType::StepEnergy);
        default:
            return playerBuffId == EARLY_STEPS || playerBuffId == FAR_STEPS;
    }
}

double PlayerBuffs::GetPlayerBuffForStep(int32_t playerBuffId, const std::string& day,
                                         bool checkStepsLimit) const {
    // The worth of better steps is part of every step's energy.
    if (!IsPlayerBuffActive(playerBuffId) || playerBuffId == BETTER_STEPS) return 0;
    StepDays& days = player<StepDays>();
    const StepActivity* const activity = StepDays::CheckActivityDayValidState(day)
                                             ? days.GetStepActivityOfDate(day)
                                             : &days.GetHistoryActivityOfDate(day);
    const auto* row = GetConfig<Torvane::Game::PBPlayerBuffConfig>(playerBuffId);
    if (!activity || !row) return 0;
    if (checkStepsLimit && activity->usedSteps >= row->playerbuffmaxsteps()) return 0;
    const double raised =
        playerBuffId == FIRST_STEPS ? player<TalentEffects>().GetSum(TalentType::BuffRate, playerBuffId) : 0;
    return row->playerbuffparametera() + raised;
}

double PlayerBuffs::GetPlayerBuffForStep(int32_t playerBuffId, bool checkStepsLimit) const {
    return GetPlayerBuffForStep(playerBuffId, DateTimeUtil::ToDayString(DateTime::Now()), checkStepsLimit);
}

double PlayerBuffs::GetTotalTalentBuffRate() const {
    double total = 0;
    for (const int32_t buff : {FIRST_STEPS, EARLY_STEPS, FAR_STEPS})
        total += GetPlayerBuffForStep(buff, true);
    return total;
}

}  // namespace game
