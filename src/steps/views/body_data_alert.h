#pragma once

namespace game {

// Asks the player for his sex, height and weight.
void OpenBodyData();

}  // namespace game
