#include "app/badge_rule.h"
#include "player/user_context.h"
#include "player/user_model.h"

namespace game {
namespace {

const BadgeRule s_record(BadgeType::Daily_Health_Record, [] {
    return AppState::CurrentUserContext()->model().flagModel.hasNewDailyHealthRecord;
});

}  // namespace
}  // namespace game
