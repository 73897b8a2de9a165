#pragma once
#include <cstdint>
#include <string>

#include "app/custom_double.h"
#include "battle/team/public_team.h"

namespace Torvane::Game {
class PBServerTournamentUserModel;
}

namespace game {

// Somebody who takes part in the tournament, with the team that he has there: an opponent, a line of the
// ranking or of the battle log, or the player himself.
struct TournamentPlayerModel : PublicTeam {
    int32_t level = 0;
    std::string name;
    CustomDouble power;
    std::string serverID;
    std::string seasonID;
    std::string bracketID;
    int32_t score = 0;
    int32_t rank = 0;     // below 0 before the first fight of a season
    std::string profile;  // the sprite of his avatar
    std::string shortID;
    std::string country;
    std::string tournamentID;  // under which the tournament knows him
    int32_t maxPower = 0;
    std::string guildName;  // empty without a guild, as the next one
    std::string guildID;

    TournamentPlayerModel() = default;
    // The player's own team is the one that he has on this phone; the server may know an older one.
    explicit TournamentPlayerModel(const Torvane::Game::PBServerTournamentUserModel& record);
    Torvane::Game::PBServerTournamentUserModel GenreateTournamentUserModel() const;

  private:
    void FillUserData();
    void FillSocialData(const std::string& data);
};

}  // namespace game
