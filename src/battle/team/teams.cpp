#include "battle/team/teams.h"

#include "heroes/hero_controller.h"

namespace game {

Teams::HeroFormation Teams::PlaceFirstHero(int slot) const {
    HeroFormation formation = AllocDefaultHeroFormation();
    formation[slot] = player<HeroController>().GetFirstHeroId();
    return formation;
}

CustomDouble Teams::GetCurrentTeamPower() const { return 0; }
CustomDouble Teams::GetCurrentTeamAuthPower() { return 0; }
CustomDouble Teams::GetAuthTeamPower(const HeroFormation& formation) {
    (void)formation;
    return 0;
}

}  // namespace game
