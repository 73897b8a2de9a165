#pragma once

namespace game {

// The page of the player's own guild, with the bottom bar above it.
void OpenGuildPage();

}  // namespace game
