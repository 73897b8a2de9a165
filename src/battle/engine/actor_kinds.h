#pragma once
#include <cstdint>

namespace game {

enum class ActorGroup : int32_t { User = 0, Enemy = 1 };

// A melee actor steps up to its target before it strikes, and back afterwards.
enum class ActorType : int32_t { Melee = 0, LongDistance = 1 };

}  // namespace game
