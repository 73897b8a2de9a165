#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "player/user_context.h"

namespace game {

struct SocialUserModel;
enum class GuildMemberVocation : int32_t;

// The people of the player's guild, and those who could join it. A message tells how each call went; its
// items are named in Identifies.
class GuildMembers : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Pages count from 1.
    void Guild_GetPageMembers(int32_t pageIndex);
    // Fills somebody's team, of whom only the name was known.
    void Guild_RequestGetMemberGuildData(const std::shared_ptr<SocialUserModel>& member);

    // --- who comes
    void Guild_RequestSearchMember(const std::string& shortID);
    void Guild_RequestInviteMemberToJoinGuild(const std::string& shortID);
    void Guild_RequestGetApplications(int32_t pageIndex);
    void Guild_RequestApproveApplication(const std::string& shortID);
    void Guild_RequestRejectApplication(const std::string& applicationID);

    // --- who leads, and who goes
    void Guild_RequestChangeMemberRank(const std::string& shortID, GuildMemberVocation vocation);
    void Guild_RequestTransferLeader(const std::string& shortID, const std::string& name);
    void Guild_RequestKickMember(const std::string& shortID);
};

}  // namespace game
