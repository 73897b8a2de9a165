#include "app/badge_rule.h"
#include "steps/step_chests.h"

namespace game {
namespace {

// The tower has a chest for him, or he can learn a talent.
const BadgeRule s_village(BadgeType::Home_Button_Village, [] {
    return player<StepChests>().TowerRewardActive(DateTime::Now()) >= 0 ||
           BadgeRule::IsShown(BadgeType::Health_BasicSet_Talent);
});

}  // namespace
}  // namespace game
