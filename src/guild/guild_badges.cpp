#include "app/badge_rule.h"
#include "guild/guild_events.h"
#include "home/buildings.h"
#include "player/flag_model.h"
#include "player/user_context.h"
#include "player/user_model.h"

namespace game {
namespace {

// The daily greeting, or the lottery.
const BadgeRule s_activity(BadgeType::Guild_Tab_Activity, [] {
    return AppState::CurrentUserContext()->model().flagModel.guildSignInStatus ||
           player<GuildEvents>().HasNewLottery();
});
const BuildingBadge s_guild(ViewItemType::HomeButton_Guild,
                            [] { return BadgeRule::IsShown(BadgeType::Guild_Tab_Activity); });

}  // namespace
}  // namespace game
