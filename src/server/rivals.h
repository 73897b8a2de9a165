#pragma once
#include <map>
#include <string>
#include <vector>

namespace Torvane::Game {
class PBServerMemberModel;
class PBServerTournamentUserModel;
}  // namespace Torvane::Game

namespace server {

class Content;

using TournamentUser = Torvane::Game::PBServerTournamentUserModel;

// Somebody who plays on this server without a phone.
struct Rival {
    const TournamentUser* record;  // who he is, and his team
    int number;                    // the dice know him by it
    int level;
    std::string avatar;

    const std::string& ShortId() const;
};

// All rivals that the packer has made: opponents in the tournament, members of guilds, friends. They never
// change; what they do meanwhile is worked out by whoever asks.
class Rivals {
  public:
    explicit Rivals(const Content& content);

    const std::vector<Rival>& ByPower() const { return m_rivals; }  // the weakest first
    const Rival* Find(const std::string& shortId) const;

    // Describes a rival as if he were a member; with his team as other members of a guild see it, if it is
    // wanted.
    static Torvane::Game::PBServerMemberModel Describe(const Rival& rival, bool withTeam);

  private:
    std::vector<Rival> m_rivals;
    std::map<std::string, const Rival*> m_byShortId;
};

}  // namespace server
