#pragma once
#include "ui/base_view.h"

namespace game {

struct HeroModel;
struct TournamentPlayerModel;

// One side of the tournament's page: who fights there, how strong he is, his heroes and
// his pets.
class TournamentPlayerDetailContentView : public BaseView {
  public:
    // The power of a team that is weaker than the other one is red. Free places of the player's own team
    // have a plus.
    void UpdateContent(const TournamentPlayerModel& player, bool currentUser, bool showRedColorPower);

  private:
    void ShowHeroes(const TournamentPlayerModel& player, bool currentUser);
    static void ShowClass(const engine::Component& icon, const HeroModel* hero);
    void MarkFreePlaces(const TournamentPlayerModel& player) const;
    void ShowPets(const TournamentPlayerModel& player);
    void ShowFreePetPlace(int filled);
};

}  // namespace game
