/*
 * Declares the object that answers players' requests about their guild. The constructor registers
 * the private handlers under their routes, and from then on they are reached through Answers. Each
 * handler gets the sender, mostly a request, and a payload to fill; the outcome it returns says
 * whether the request was granted or why not.
 */
#pragma once
#include "server/answers.h"
#include "server/common.h"

namespace marchlit::protobuf {
// Names are enough here, since the requests are only passed by reference; the source file includes
// the full messages.
class GuildApproveApplicationRequest;
class GuildChangeMemberRankRequest;
class GuildEditRequest;
class GuildGetApplicationsRequest;
class GuildGetMemberRequest;
class GuildGetMembersRequest;
class GuildInviteMemberRequest;
class GuildKickMemberRequest;
class GuildRejectApplicationRequest;
class GuildSearchMemberRequest;
class GuildTransferLeaderRequest;
}  // namespace marchlit::protobuf

namespace server {

class GuildHall;

// What members do with their guild: whom they let in and put out, who has which rank, how it is called, when
// it grows. Each rank may do what the game offers it, and nobody moves the leader but himself.
class GuildOffice {
  public:
    // Keeps references to the hall and the common parts, so both have to outlive this object.
    GuildOffice(Answers& answers, GuildHall& hall, const Common& common);

  private:
    Outcome GetMembers(Member& member, const marchlit::protobuf::GuildGetMembersRequest& request,
                       Payload& payload);
    Outcome GetMember(Member& member, const marchlit::protobuf::GuildGetMemberRequest& request,
                      Payload& payload);
    Outcome SearchMember(Member& member, const marchlit::protobuf::GuildSearchMemberRequest& request,
                         Payload& payload);
    Outcome Invite(Member& member, const marchlit::protobuf::GuildInviteMemberRequest& request,
                   Payload& payload);
    Outcome GetApplications(Member& member, const marchlit::protobuf::GuildGetApplicationsRequest& request,
                            Payload& payload);
    // Goes by the applicant's short id and succeeds if he is a member already.
    Outcome Approve(Member& member, const marchlit::protobuf::GuildApproveApplicationRequest& request,
                    Payload& payload);
    Outcome Reject(Member& member, const marchlit::protobuf::GuildRejectApplicationRequest& request,
                   Payload& payload);
    Outcome Kick(Member& member, const marchlit::protobuf::GuildKickMemberRequest& request, Payload& payload);
    Outcome ChangeRank(Member& member, const marchlit::protobuf::GuildChangeMemberRankRequest& request,
                       Payload& payload);
    Outcome HandOver(Member& member, const marchlit::protobuf::GuildTransferLeaderRequest& request,
                     Payload& payload);
    // Takes no request, as it concerns the sender and his own guild alone; the same holds for
    // Grow.
    Outcome TakeOver(Member& member, Payload& payload);
    Outcome Edit(Member& member, const marchlit::protobuf::GuildEditRequest& request, Payload& payload);
    Outcome Grow(Member& member, Payload& payload);

    // Not const, because even a handler that only reads lets the hall work out first what has
    // happened.
    GuildHall& m_hall;
    const Common& m_common;
};

}  // namespace server
