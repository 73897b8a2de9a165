#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "app/custom_double.h"
#include "app/date_time.h"
#include "app/ordered_map.h"
#include "tournament/tournament_player_model.h"

namespace Torvane::Game {
class PBServerSeasonBracketConfigModel;
class PBServerSeasonConfigModel;
class PBServerSeasonRecordModel;
class PBServerSeasonRewardModel;
}  // namespace Torvane::Game

// What the server tells of a season. Nothing of it is kept.
namespace game {

// A league, and the power with which one gets there.
struct TournamentBracketConfigModel {
    std::string bracketID;
    int32_t startPower = 0;
    int32_t endPower = 0;

    explicit TournamentBracketConfigModel(const Torvane::Game::PBServerSeasonBracketConfigModel& record);
};

// A season, from the strongest league to the weakest.
struct TournamentSeasonConfigModel {
    std::string seasonID;
    std::string serverID;
    DateTime startTime;
    DateTime endTime;
    std::vector<TournamentBracketConfigModel> bracketList;

    TournamentSeasonConfigModel() = default;
    explicit TournamentSeasonConfigModel(const Torvane::Game::PBServerSeasonConfigModel& record);
};

// A fight of the battle log.
struct TournamentRecordModel {
    TournamentPlayerModel attacker;
    TournamentPlayerModel defender;
    int32_t attackScoreChange = 0;
    int32_t defenseScoreChange = 0;
    DateTime date;
    std::string serverID;

    explicit TournamentRecordModel(const Torvane::Game::PBServerSeasonRecordModel& record);
};

// What a range of ranks brings at the end of the season.
struct TournamentRewardModel {
    int32_t startRank = 0;
    int32_t endRank = 0;
    OrderedMap<int32_t, CustomDouble> currencys;
    std::vector<int32_t> gears;  // one entry for each piece, as in the next ones
    std::vector<int32_t> heros;
    std::vector<int32_t> skins;

    explicit TournamentRewardModel(const Torvane::Game::PBServerSeasonRewardModel& record);
};

// The piece that came out of a chest of the shop for glory, among others that could have.
struct TournamentCollectRewardModel {
    std::string defaultInstanceID;
    int32_t defaultGearID = 0;
    std::vector<int32_t> gears;
};

}  // namespace game
