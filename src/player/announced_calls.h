#pragma once
#include <functional>

#include "app/message_type.h"
#include "net/api_call.h"
#include "player/user_context.h"

namespace marchlit::protobuf {
class APIResponseData;
}

namespace game {

class Message;

// A server call whose outcome everybody hears, by one of two messages on the bus.
struct AnnouncedCall {
    ApiCall call;
    MessageType success;
    MessageType failure;
    // What is told when the server says yes, but the answer lacks what was asked for. Undefine: nothing.
    MessageType incomplete = failure;
    bool inBackground = false;  // the player doesn't see that he waits
};

// Asks the server, takes over what it answers, and tells how it went. A feature lists its calls and needs no
// callbacks but for what they change:
//
//   constexpr AnnouncedCall KICK{APIManager::Request_GuildKickMember,
//                                MessageType::Model_Guild_KickMember_Success,
//                                MessageType::Model_Guild_KickMember_Failed};
//
//   player<AnnouncedCalls>().Send(KICK, request, [=, this](const APIResponseData& answer, Message& success) {
//       if (!answer.guildkickmember().has_guild()) return false;
//       model().guildModel->memberNumber = answer.guildkickmember().guild().membernumber();
//       success.Add(Identifies::GUILD_MEMBER_SHORT_ID, shortId);
//       return true;
//   });
//
// An answer that comes after the player has signed out changes nothing and is told to nobody, so the callback
// may use the group that sent the call.
class AnnouncedCalls : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Request = ApiCall::Message;
    // Changes what the answer says, in one save, and adds to the message what listeners want to know; it may
    // also put another message in its place. False: the answer lacks what was asked for.
    using Apply = std::function<bool(const marchlit::protobuf::APIResponseData& answer, Message& success)>;

    void Send(const AnnouncedCall& call, const Request& request, Apply apply = {});
    void Send(const AnnouncedCall& call, Apply apply = {});
    // What Send does with the answer, for a call that is sent another way, such as by GameActions.
    ResponseCallback Announce(const AnnouncedCall& call, Apply apply = {});
};

}  // namespace game
