#pragma once
#include <string>

#include "server/answers.h"

namespace marchlit::server {
class MemberDevice;
class State;
}  // namespace marchlit::server

namespace server {

struct World;

// What players choose between. One program plays all of them: people meet each other wherever they play, and
// only whoever changes begins a game of its own there.
struct ServerChoice {
    const char *id, *name, *status;
};
constexpr ServerChoice SERVERS[] = {{"1", "Meadow", ""}, {"2", "Riverside", "new"}};
constexpr const char* SERVER_ID = SERVERS[0].id;

// Everybody who has an account on one of the servers.
class Members {
  public:
    Members(marchlit::server::State& state, const World& world) : m_state(state), m_world(world) {}

    // Finds out who calls, by the token and the device that the call names.
    Caller FindCaller(const Call& call);

    Member* FindByToken(const std::string& token);
    Member* FindByShortId(const std::string& shortId);
    // Finds who played last on a device: on that server, or on any.
    Member* FindByDevice(const std::string& deviceId, const std::string& serverId = "");

    // Adds a member. He gets the id that his phone knows already, so that he stays the same player for a
    // server that has lost its state; unless the phone names none, or somebody else has it.
    Member& Add(const std::string& deviceId, const std::string& serverId, const std::string& knownId);

    // The member's entry for a device, made when it is first asked for.
    static marchlit::server::MemberDevice& GetDevice(Member& member, const std::string& deviceId);

    // What a device shows to be let in as this member. A key that came with a save tells, once it is used,
    // that the save has arrived.
    static std::string MakeToken(const Member& member);
    static std::string MakeTokenForSave(const Member& member);

  private:
    std::string MakeShortId(const std::string& id);

    marchlit::server::State& m_state;
    const World& m_world;
};

}  // namespace server
