#pragma once
#include <cstdint>

namespace game {

// The rank of a guild's member.
enum class GuildMemberVocation : int32_t { Leader = 0, ViceLeader = 1, Elite = 2, Normal = 3 };

// They decide who comes, who goes, and what the guild says of itself.
constexpr bool IsLeading(GuildMemberVocation vocation) {
    return vocation == GuildMemberVocation::Leader || vocation == GuildMemberVocation::ViceLeader;
}

// The server has numbers of its own for them; those that it no longer gives are ordinary members.
constexpr GuildMemberVocation GetGuildVocation(int32_t serverCode) {
    switch (serverCode) {
        case 9:
            return GuildMemberVocation::Leader;
        case 8:
            return GuildMemberVocation::ViceLeader;
        case 6:
            return GuildMemberVocation::Elite;
        default:
            return GuildMemberVocation::Normal;
    }
}
constexpr int32_t RevertGuildVocationEnumToInt(GuildMemberVocation vocation) {
    constexpr int32_t CODES[] = {9, 8, 6, 5};
    const auto index = size_t(vocation);
    return index < 4 ? CODES[index] : 0;
}

}  // namespace game
