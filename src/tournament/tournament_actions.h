#pragma once
#include <string>

#include "player/formation.h"
#include "player/user_context.h"
#include "tournament/tournament_player_model.h"

namespace game {

// What the player does in the tournament: he fights, looks for another opponent, changes his team. Once the
// day's free fights are used up, it asks him whether he pays for more.
class TournamentActions : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Team = Formation<std::string>;  // ids of heroes, or of pets

    // The server lets him fight before he is asked to pay.
    void Attack(const TournamentPlayerModel& self, const TournamentPlayerModel& enemy);
    void RefreshOpponent();

    // Sends his team as it is now, after his heroes have changed.
    void SendTeam();
    // Keeps a team that the server has accepted, and shows it in his own record there.
    void TakeTeam(const Team& heroFormation, const Team& petFormation, TournamentPlayerModel& self);

  private:
    void HandleAttack(const TournamentPlayerModel& self, const TournamentPlayerModel& enemy);
    void BeginBattle(const TournamentPlayerModel& self, const TournamentPlayerModel& enemy);
};

}  // namespace game
