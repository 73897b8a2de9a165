#pragma once

namespace game {

// How a patch reaches the player. The numbers travel in patch descriptions.
enum class PatchMode { HOTFIX = 1, BLOCKED = 2, BUILDIN = 3, SILENCE = 4 };

}  // namespace game
