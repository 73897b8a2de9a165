#pragma once
#include <string>

namespace game {

class Message;
struct TournamentPlayerModel;
struct TournamentSeasonConfigModel;

// The boxes above the tournament's page. Those that show an answer of the server take further answers
// themselves while they are open.
void OpenTournamentPlayer(const TournamentPlayerModel& player);
void OpenTournamentBattleLog(const Message& answer);
// The page of the ranking on which the player finds himself, or the first one.
int GetRankingPage(int userRank);
void OpenTournamentRank(const Message& answer, const TournamentSeasonConfigModel& season, int userRank);
// In his own league, what his rank brings is marked.
void OpenTournamentReward(const Message& answer, const std::string& ownBracketID, int userRank);

}  // namespace game
