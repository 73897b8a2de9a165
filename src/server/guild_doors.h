#pragma once
#include "server/answers.h"

namespace marchlit::protobuf {
class GuildApplyRequest;
class GuildCreateRequest;
class GuildEnterRequest;
class GuildGetRequest;
class GuildJoinRequest;
class GuildListRequest;
class GuildSearchRequest;
}  // namespace marchlit::protobuf

namespace server {

class GuildHall;

// The way into a guild and out of it: looking for one, founding one, applying, accepting an invitation,
// leaving. A call that has been answered already gets the same answer again, because the first one may have
// been lost.
class GuildDoors {
  public:
    GuildDoors(Answers& answers, GuildHall& hall);

  private:
    Outcome Enter(Member& member, const marchlit::protobuf::GuildEnterRequest& request, Payload& payload);
    Outcome List(Member& member, const marchlit::protobuf::GuildListRequest& request, Payload& payload);
    Outcome Search(Member& member, const marchlit::protobuf::GuildSearchRequest& request, Payload& payload);
    Outcome Get(Member& member, const marchlit::protobuf::GuildGetRequest& request, Payload& payload);
    Outcome Create(Member& member, const marchlit::protobuf::GuildCreateRequest& request, Payload& payload);
    Outcome Apply(Member& member, const marchlit::protobuf::GuildApplyRequest& request, Payload& payload);
    Outcome Join(Member& member, const marchlit::protobuf::GuildJoinRequest& request, Payload& payload);
    Outcome Quit(Member& member, Payload& payload);

    GuildHall& m_hall;
};

}  // namespace server
