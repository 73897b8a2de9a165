#include <algorithm>

#include "app/badge_rule.h"
#include "home/buildings.h"
#include "player/user_model.h"
#include "steps/energy.h"
#include "steps/step_chests.h"
#include "steps/step_models.h"

namespace game {
namespace {

// The tower has a chest for him, or he can learn a talent.
const BadgeRule s_village(BadgeType::Home_Button_Village, [] {
    return player<StepChests>().TowerRewardActive(DateTime::Now()) >= 0 ||
           BadgeRule::IsShown(BadgeType::Health_BasicSet_Talent);
});

// A past day has steps or a chest that he has left behind.
const BuildingBadge s_history(ViewItemType::HomeButton_TowerBody, [] {
    const auto& days = AppState::CurrentUserContext()->model().allStepActivities;
    return player<Energy>().HasActivityStepConvertEnergy() ||
           (days.size() > 1 && std::ranges::any_of(days, [](const auto& day) {
                return StepChests::HistoryRewardActive(*day) >= 0;
            }));
});

}  // namespace
}  // namespace game
