#include "guild/guild_controller.h"

namespace game {

int32_t GuildController::GetGuildLevel() const { return 0; }
void GuildController::UpdateGuildMemberData(const Torvane::Game::PBServerMemberModel& member) {
    (void)member;
}

}  // namespace game
