#include "guild/guild_members.h"

#include "app/identifies.h"
#include "app/message_center.h"
#include "guild/guild_models.h"
#include "guild/own_guild.h"
#include "net/api_manager.h"
#include "player/announced_calls.h"
#include "proto/messages.pb.h"

namespace game {
namespace {

using namespace marchlit::protobuf;
using Type = MessageType;
using Id = Identifies;

constexpr AnnouncedCall MEMBERS{APIManager::Request_GuildGetMembers, Type::Model_Guild_GetMembers_Success,
                                Type::Model_Guild_GetMembers_Failed};
constexpr AnnouncedCall MEMBER{APIManager::Request_GuildGetMember, Type::Model_Guild_GetMember_Success,
                               Type::Model_Guild_GetMember_Failed, Type::Undefine};
constexpr AnnouncedCall MEMBER_SEARCH{APIManager::Request_GuildSearchMember,
                                      Type::Model_Guild_SearchMember_Success,
                                      Type::Model_Guild_SearchMember_Failed};
constexpr AnnouncedCall INVITE{APIManager::Request_GuildInviteMember, Type::Model_Guild_InviteMember_Success,
                               Type::Model_Guild_InviteMember_Failed};
constexpr AnnouncedCall APPLICATIONS{APIManager::Request_GuildGetApplications,
                                     Type::Model_Guild_GetApplications_Success,
                                     Type::Model_Guild_GetApplications_Failed};
constexpr AnnouncedCall APPROVE{APIManager::Request_GuildApproveApplication,
                                Type::Model_Guild_ApproveApplication_Success,
                                Type::Model_Guild_ApproveApplication_Failed};
constexpr AnnouncedCall REJECT{APIManager::Request_GuildRejectApplication,
                               Type::Model_Guild_RejectApplication_Success,
                               Type::Model_Guild_RejectApplication_Failed};
constexpr AnnouncedCall CHANGE_RANK{APIManager::Request_GuildChangeMemberRank,
                                    Type::Model_Guild_ChangeMemberRank_Success,
                                    Type::Model_Guild_ChangeMemberRank_Failed};
constexpr AnnouncedCall TRANSFER{APIManager::Request_GuildTransferLeader,
                                 Type::Model_Guild_TransferLeader_Success,
                                 Type::Model_Guild_TransferLeader_Failed};
constexpr AnnouncedCall KICK{APIManager::Request_GuildKickMember, Type::Model_Guild_KickMember_Success,
                             Type::Model_Guild_KickMember_Failed};

template <class Request>
Request ByShortId(const std::string& shortID) {
    Request request;
    request.set_shortid(shortID);
    return request;
}

// For calls whose yes says everything.
AnnouncedCalls::Apply Tell(const char* item, const std::string& value) {
    return [=](const APIResponseData&, Message& success) {
        success.Add(item, value);
        return true;
    };
}

}  // namespace

void GuildMembers::Guild_GetPageMembers(int32_t pageIndex) {
    GuildGetMembersRequest request;
    request.set_page(pageIndex);
    player<AnnouncedCalls>().Send(
        MEMBERS, request, [this, pageIndex](const APIResponseData& answer, Message& success) {
            if (!answer.has_guildgetmembers() || !model().guildModel) return false;
            const GuildModel& guild = *model().guildModel;
            std::vector<std::shared_ptr<GuildSocialMemberModel>> members;
            for (const auto& member : answer.guildgetmembers().members())
                members.push_back(
                    std::make_shared<GuildSocialMemberModel>(member, guild.guildID, guild.guildName));
            success.Add(Id::GUILD_PAGE_INDEX, pageIndex)
                .Add(Id::GUILD_MEMBER_LIST, std::move(members))
                .Add(Id::GUILD_TOTAL_PAGE, answer.guildgetmembers().totalpage());
            return true;
        });
}

void GuildMembers::Guild_RequestGetMemberGuildData(const std::shared_ptr<SocialUserModel>& member) {
    player<AnnouncedCalls>().Send(MEMBER, ByShortId<GuildGetMemberRequest>(member->shortId),
                                  [member](const APIResponseData& answer, Message& success) {
                                      if (!answer.guildgetmember().has_member()) return false;
                                      const auto& record = answer.guildgetmember().member();
                                      member->SetGuildData(record.guilddata());
                                      member->serverID = record.serverid();
                                      success.Add(Id::SOCIAL_MODEL, member);
                                      return true;
                                  });
}

// ------------------------------------------------------------------------------------------------- who comes

void GuildMembers::Guild_RequestSearchMember(const std::string& shortID) {
    player<AnnouncedCalls>().Send(MEMBER_SEARCH, ByShortId<GuildSearchMemberRequest>(shortID),
                                  [](const APIResponseData& answer, Message& success) {
                                      if (!answer.guildsearchmember().has_member()) return false;
                                      success.Add(Id::SOCIAL_MODEL, std::make_shared<SocialUserModel>(
                                                                        answer.guildsearchmember().member(),
                                                                        SocialUserModel::DataType::Guild));
                                      return true;
                                  });
}

void GuildMembers::Guild_RequestInviteMemberToJoinGuild(const std::string& shortID) {
    player<AnnouncedCalls>().Send(INVITE, ByShortId<GuildInviteMemberRequest>(shortID),
                                  Tell(Id::GUILD_MEMBER_SHORT_ID, shortID));
}

void GuildMembers::Guild_RequestGetApplications(int32_t pageIndex) {
    GuildGetApplicationsRequest request;
    request.set_page(pageIndex);
    player<AnnouncedCalls>().Send(
        APPLICATIONS, request, [pageIndex](const APIResponseData& answer, Message& success) {
            if (!answer.has_guildgetapplications()) return false;
            std::vector<std::shared_ptr<GuildApplicationSocialModel>> applications;
            for (const auto& application : answer.guildgetapplications().applications())
                applications.push_back(std::make_shared<GuildApplicationSocialModel>(application));
            success.Add(Id::GUILD_PAGE_INDEX, pageIndex)
                .Add(Id::GUILD_TOTAL_PAGE, answer.guildgetapplications().totalpage())
                .Add(Id::SOCIAL_MODEL_LIST, std::move(applications));
            return true;
        });
}

void GuildMembers::Guild_RequestApproveApplication(const std::string& shortID) {
    const OwnGuild own(model());
    player<AnnouncedCalls>().Send(
        APPROVE, ByShortId<GuildApproveApplicationRequest>(shortID),
        [=, this](const APIResponseData& answer, Message& success) {
            if (!answer.guildapproveapplication().has_guild()) return false;
            const auto& record = answer.guildapproveapplication().guild();
            if (GuildModel* guild = own.Find(model())) {
                guild->memberNumber = record.membernumber();
                guild->guildPoint = record.points();
                guild->guildLevel = record.level();
            }
            success.Add(Id::GUILD_DETAIL, model().guildModel).Add(Id::GUILD_MEMBER_SHORT_ID, shortID);
            return true;
        });
}

void GuildMembers::Guild_RequestRejectApplication(const std::string& applicationID) {
    GuildRejectApplicationRequest request;
    request.set_applicationid(applicationID);
    player<AnnouncedCalls>().Send(REJECT, request, Tell(Id::GUILD_APPLICATION_ID, applicationID));
}

// --------------------------------------------------------------------------------- who leads, and who goes

void GuildMembers::Guild_RequestChangeMemberRank(const std::string& shortID, GuildMemberVocation vocation) {
    auto request = ByShortId<GuildChangeMemberRankRequest>(shortID);
    request.set_rank(RevertGuildVocationEnumToInt(vocation));
    player<AnnouncedCalls>().Send(CHANGE_RANK, request, [=](const APIResponseData&, Message& success) {
        success.Add(Id::GUILD_MEMBER_SHORT_ID, shortID).Add(Id::GUILD_CHANGE_VOCATION, vocation);
        return true;
    });
}

void GuildMembers::Guild_RequestTransferLeader(const std::string& shortID, const std::string& name) {
    const OwnGuild own(model());
    player<AnnouncedCalls>().Send(TRANSFER, ByShortId<GuildTransferLeaderRequest>(shortID),
                                  [=, this](const APIResponseData&, Message& success) {
                                      if (GuildModel* guild = own.Find(model())) {
                                          guild->leaderShortID = shortID;
                                          guild->leaderUserName = name;
                                          guild->canSeizeGuild = false;
                                          model().guildVovation = GuildMemberVocation::Normal;
                                      }
                                      success.Add(Id::GUILD_MEMBER_SHORT_ID, shortID);
                                      return true;
                                  });
}

void GuildMembers::Guild_RequestKickMember(const std::string& shortID) {
    const OwnGuild own(model());
    player<AnnouncedCalls>().Send(KICK, ByShortId<GuildKickMemberRequest>(shortID),
                                  [=, this](const APIResponseData& answer, Message& success) {
                                      if (!answer.guildkickmember().has_guild()) return false;
                                      if (GuildModel* guild = own.Find(model()))
                                          guild->memberNumber =
                                              answer.guildkickmember().guild().membernumber();
                                      success.Add(Id::GUILD_MEMBER_SHORT_ID, shortID);
                                      return true;
                                  });
}

}  // namespace game
