#include "app/badge_rule.h"
#include "health/daily_health_controller.h"
#include "player/flag_model.h"
#include "player/user_model.h"

namespace game {
namespace {

const BadgeRule s_record(BadgeType::Daily_Health_Record, [] {
    return AppState::CurrentUserContext()->model().flagModel.hasNewDailyHealthRecord;
});
const BadgeRule s_quests(BadgeType::Quest_Tab_DailyHealth,
                         [] { return player<DailyHealthController>().CheckHealthRewardFinish(); });

}  // namespace
}  // namespace game
