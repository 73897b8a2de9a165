#pragma once
#include <optional>
#include <string>

namespace Torvane::Game {
class PBServerMemberModel;
}
namespace marchlit::server {
class Guild;
class Member;
class State;
}  // namespace marchlit::server

namespace server {

class Members;
class Rivals;

// Everybody who plays on this server, members and rivals alike, as others may see them.
class People {
  public:
    using Profile = Torvane::Game::PBServerMemberModel;

    People(marchlit::server::State& state, Members& members, const Rivals& rivals)
        : m_state(state), m_members(members), m_rivals(rivals) {}

    // Describes a player: his name, level and guild, and with `withTeam` his heroes and pets; nothing that is
    // only his own business. Nobody when there is no such player.
    std::optional<Profile> Find(const std::string& shortId, bool withTeam = false) const;

    marchlit::server::Guild* FindGuildOf(const std::string& shortId) const;

  private:
    marchlit::server::State& m_state;
    Members& m_members;
    const Rivals& m_rivals;
};

std::string GetGuildId(const marchlit::server::Guild& guild);

}  // namespace server
