#pragma once
#include <string>
#include <vector>

#include "server/answers.h"
#include "server/common.h"
#include "server/leagues.h"
#include "server/world.h"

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
}  // namespace marchlit::server

namespace server {

// The weekly league: members and rivals of like power fight each other's stored teams for a place in the
// ranking. Power decides the league when a member first enters a season, and he stays there until it ends.
// What the rivals do meanwhile, and the season's end, are worked out when somebody asks.
class Tournament {
  public:
    Tournament(Answers& answers, const Common& common);

  private:
    using User = Leagues::User;
    using Standing = Leagues::Standing;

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
    void BeginSeason(Member& member);
    void TakeTeam(Member& member, const User& team) const;
    void WorkOutAttacks(Member& member);
    void EndFight(Member& member, bool hasWon);
    static void AddFight(Member& member, const marchlit::server::Fight& fight);

    // Others of like power, the closest first.
    std::vector<Standing> FindOpponents(const Member& member) const;
    std::string ChooseOpponent(const Member& member) const;

    const Common& m_common;
    Leagues m_leagues;
};

}  // namespace server
