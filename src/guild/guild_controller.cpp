#include "guild/guild_controller.h"

namespace game {

int32_t GuildController::GetGuildLevel() const { return 0; }

}  // namespace game
