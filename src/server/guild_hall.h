#pragma once
#include <optional>
#include <string>
#include <vector>

#include "server/answers.h"
#include "server/common.h"
#include "server/world.h"

namespace Torvane::Game {
class PBGuildLevelConfig;
class PBServerGuild;
class PBServerGuildMemberModel;
class PBServerGuildModel;
}  // namespace Torvane::Game
namespace marchlit::server {
class Guild;
class GuildMember;
class State;
}  // namespace marchlit::server

namespace server {

class GuildLottery;
struct Rival;

using Guild = marchlit::server::Guild;
using GuildMember = marchlit::server::GuildMember;

// A member's rank in his guild, as the game knows it.
struct GuildRank {
    static constexpr int Leader = 9, ViceLeader = 8, Elite = 6, Normal = 5;
};

struct GuildRules {
    static constexpr int OPEN_FROM_LEVEL = 18;  // for players
    static constexpr int CHECK_IN_COINS = 20, PREMIUM_COINS = 40;
    static constexpr int CHECK_IN_POINTS = 10, PREMIUM_POINTS = 20;  // at the first level
    static constexpr double RIVAL_COMES = 0.8;                       // on how many days he signs in
};

// All guilds of the server with their members. What the rivals among these do is worked out when somebody
// asks: they sign in every day, buy lottery tickets, apply, and answer invitations and applications.
class GuildHall {
  public:
    GuildHall(const GuildLottery& lottery, const Common& common);

    // All guilds, the best first.
    std::vector<Guild*> Rank();
    Guild* Find(const std::string& guildId);
    Guild* FindOf(const Member& member);
    static GuildMember* FindMember(Guild& guild, const std::string& shortId);
    static GuildMember* FindLeader(Guild& guild);
    static void SetLeader(Guild& guild, GuildMember& leader);
    const Torvane::Game::PBGuildLevelConfig& GetLevel(const Guild& guild) const;
    bool HasNextLevel(const Guild& guild) const;
    bool IsFull(const Guild& guild) const;
    // Counts those who have a rank, for the places that the guild's level allows.
    static int Count(const Guild& guild, int rank);

    Guild& Found(const std::string& name, const std::string& avatarId, const std::string& leaderShortId);
    GuildMember& Join(Guild& guild, const std::string& shortId, int rank = GuildRank::Normal);
    void Apply(Guild& guild, const std::string& shortId) const;
    static bool HasApplied(const Guild& guild, const std::string& shortId);
    // Takes somebody out. A guild without members ends.
    void Leave(Guild& guild, const std::string& shortId);
    // Whether anybody may take over, because the leader has been away for a week.
    bool IsAbandoned(Guild& guild);

    // Adds to the guild's points, as far as its level can store them.
    void AddPoints(Guild& guild, double points) const;
    // How many have signed in today, and how many of the day's chests are open for it.
    int CountCheckIns(const Guild& guild) const;
    int CountChests(const Guild& guild, int checkIns) const;
    // Sends everybody who has signed in today what has opened since.
    void PostChests(Guild& guild, int checkIns, int64_t day);

    // Invites somebody: a member gets a letter, a rival thinks about it.
    void Invite(Guild& guild, const std::string& shortId);
    static bool IsInvited(const Guild& guild, const std::string& shortId);
    // Writes to whoever leads the guild, if he has a phone, what somebody has done.
    void TellLeader(Guild& guild, const std::string& letter, const std::string& shortId);

    // Describes a guild for somebody, his own part in it included.
    Torvane::Game::PBServerGuildModel Describe(Guild& guild, const Member& viewer);
    Torvane::Game::PBServerGuildMemberModel Describe(const Guild& guild,
                                                     const GuildMember& guildMember) const;

    // Works out what has happened in all guilds until now.
    void WorkOut();

    int64_t GetDay() const;

  private:
    void FoundThoseOfTheTables();
    void Found(const Torvane::Game::PBServerGuild& row, std::vector<const Rival*> people);
    void WorkOut(Guild& guild);
    void WorkOutNewcomers(Guild& guild);
    void AnswerApplications(Guild& guild);
    void AnswerInvitations(Guild& guild);
    void InviteMember(Member& member);
    static Time GetCheckIn(const Rival& rival, int64_t day);

    const GuildLottery& m_lottery;
    const Common& m_common;
};

}  // namespace server
