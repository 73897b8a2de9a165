#pragma once
#include <span>
#include <string>
#include <vector>

#include "server/answers.h"
#include "server/common.h"
#include "server/world.h"

namespace Torvane::Game {
class PBServerSeasonConfigModel;
class PBServerTournamentUserModel;
}  // namespace Torvane::Game
namespace marchlit::protobuf {
class TournamentChangeTeamRequest;
class TournamentEnterRequest;
class TournamentGetCurrentRankingsOtherBracketRequest;
class TournamentGetCurrentRankingsOwnBracketRequest;
class TournamentGetPastRankingsRequest;
class TournamentGetRewardsInfoRequest;
class TournamentSubmitResultRequest;
}  // namespace marchlit::protobuf
namespace marchlit::server {
class Fight;
class State;
}  // namespace marchlit::server

namespace server {

struct Rival;

// The weekly league: members and rivals of like power fight each other's stored teams for a place in the
// ranking. Power decides the league when a member first enters a season, and he stays there until it ends.
// What the rivals do meanwhile, and the season's end, are worked out when somebody asks.
class Tournament {
  public:
    Tournament(Answers& answers, const Common& common);

  private:
    using User = Torvane::Game::PBServerTournamentUserModel;
    // Somebody's place in a league.
    struct Standing {
        std::string shortId;
        int score;
        int power;
    };

    Outcome Enter(Member& member, const marchlit::protobuf::TournamentEnterRequest& request,
                  Payload& payload);
    Outcome ChangeTeam(Member& member, const marchlit::protobuf::TournamentChangeTeamRequest& request,
                       Payload& payload);
    Outcome RefreshOpponent(Member& member, Payload& payload);
    Outcome BeginFight(Member& member, Payload& payload);
    Outcome SubmitResult(Member& member, const marchlit::protobuf::TournamentSubmitResultRequest& request,
                         Payload& payload);
    Outcome GetLog(Member& member, Payload& payload);
    Outcome GetOwnRanking(Member& member,
                          const marchlit::protobuf::TournamentGetCurrentRankingsOwnBracketRequest& request,
                          Payload& payload);
    Outcome GetRanking(Member& member,
                       const marchlit::protobuf::TournamentGetCurrentRankingsOtherBracketRequest& request,
                       Payload& payload);
    Outcome GetChampions(Member& member, const marchlit::protobuf::TournamentGetPastRankingsRequest& request,
                         Payload& payload);
    Outcome GetRewards(Member& member, const marchlit::protobuf::TournamentGetRewardsInfoRequest& request,
                       Payload& payload);

    // Ends the last season if it is over: letters with rewards, and the champions.
    void EndSeason();
    void PostRewards(const std::string& bracket, int season, const std::vector<Standing>& ranking);
    bool HasEntered(const Member& member) const;
    void BeginSeason(Member& member);
    void TakeTeam(Member& member, const User& team) const;
    void WorkOutAttacks(Member& member);
    void EndFight(Member& member, bool hasWon);
    static void AddFight(Member& member, const marchlit::server::Fight& fight);

    int GetSeason() const;
    // The league's rivals; and its number, where 0 is the weakest.
    std::span<const Rival> GetRivals(size_t league) const;
    int GetStartPower(size_t league) const;
    size_t FindLeague(int power) const;
    size_t FindLeague(const Rival& rival) const;
    int GetScore(const Rival& rival, size_t league, int season, Time time) const;
    // What a fight made of the other's score.
    int ChangeScore(const std::string& shortId, int change);
    // Everybody who has fought in a league, the best first.
    std::vector<Standing> Rank(size_t league, int season, Time time) const;
    std::vector<Standing> RankNow(size_t league) const;
    // Others of the league, those closest in power first.
    std::vector<Standing> FindOpponents(const Member& member) const;
    std::string ChooseOpponent(const Member& member) const;
    Torvane::Game::PBServerSeasonConfigModel DescribeSeason() const;
    std::string FindChampion(size_t league, int season) const;
    // A participant as others see him, and as he sees himself: his own team is on his phone.
    User Describe(const std::string& shortId) const;
    User DescribeSelf(const Member& member) const;

    const Common& m_common;
};

}  // namespace server
