#pragma once
#include <cstdint>

namespace game {

// The rank of a guild's member.
enum class GuildMemberVocation : int32_t { Leader = 0, ViceLeader = 1, Elite = 2, Normal = 3 };

}  // namespace game
