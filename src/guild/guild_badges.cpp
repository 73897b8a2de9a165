#include "app/badge_rule.h"
#include "home/buildings.h"
#include "player/flag_model.h"
#include "player/user_context.h"
#include "player/user_model.h"

namespace game {
namespace {

// The daily greeting, or the lottery.
const BadgeRule s_activity(BadgeType::Guild_Tab_Activity, [] {
    const FlagModel& flags = AppState::CurrentUserContext()->model().flagModel;
    return flags.guildLotteryNewFlag || flags.guildSignInStatus;
});
const BuildingBadge s_guild(ViewItemType::HomeButton_Guild,
                            [] { return BadgeRule::IsShown(BadgeType::Guild_Tab_Activity); });

}  // namespace
}  // namespace game
