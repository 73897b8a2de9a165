#pragma once

namespace game {

// Lets the player buy levels of the pass, unless he has reached the last one.
void OpenPassBuyLevelPage();

}  // namespace game
