#include "app/badge_rule.h"
#include "health/daily_health_controller.h"
#include "player/feature_gates.h"
#include "player/flag_model.h"
#include "player/user_model.h"

namespace game {
namespace {

const BadgeRule s_record(BadgeType::Daily_Health_Record, [] {
    return AppState::CurrentUserContext()->model().flagModel.hasNewDailyHealthRecord;
});
// Habits can be done from the first day on, but are collected only when their place has opened.
const BadgeRule s_quests(BadgeType::Quest_Tab_DailyHealth, [] {
    return player<FeatureGates>().IsFunctionOpen_HealthQuest() &&
           player<DailyHealthController>().CheckHealthRewardFinish();
});

}  // namespace
}  // namespace game
