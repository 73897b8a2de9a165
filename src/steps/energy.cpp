#include "steps/energy.h"

#include "app/date_time_util.h"
#include "player/stored_rows.h"
#include "proto/player_config.pb.h"
#include "steps/step_activity.h"
#include "steps/step_controller.h"
#include "storage/config_access.h"
#include "talents/talent_effects.h"

namespace game {

double Energy::GetEnergyOfStep() const {
    const auto* level = GetConfig<Torvane::Game::PBPlayerLevelConfig>(model().UserLevel());
    return (level ? level->converttoenergynum() : 0) + player<TalentEffects>().GetSum(TalentType::StepEnergy);
}

void Energy::UpdateTodayEnergyRate() {
    StepActivity* today = player<StepController>().FindActivity(DateTimeUtil::ToDayString(DateTime::Now()));
    if (!today) return;  // it will begin with the new rate
    today->energyRate = GetEnergyOfStep();
    SaveRow(model(), *today);
}

void Energy::HandleStaminaBusinessLogic(double seconds) { (void)seconds; }

}  // namespace game
