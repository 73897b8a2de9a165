#include "battle/team/teams.h"

#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "player/user_model.h"

namespace game {

Teams::HeroFormation Teams::PlaceFirstHero(int slot) const {
    HeroFormation formation = AllocDefaultHeroFormation();
    formation[slot] = player<HeroController>().GetFirstHeroId();
    return formation;
}

CustomDouble Teams::GetTeamPower(const HeroFormation& formation) const {
    CustomDouble power = 0;
    for (const std::string& id : formation)
        if (const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(id)) power += hero->Power();
    return power;
}

CustomDouble Teams::GetAuthTeamPower(const HeroFormation& formation) const {
    CustomDouble power = 0;
    for (const std::string& id : formation)
        if (const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(id))
            power += hero->AuthPower();
    return power;
}

CustomDouble Teams::GetCurrentTeamPower() const {
    return model().heroFormation ? GetTeamPower(*model().heroFormation) : CustomDouble();
}
CustomDouble Teams::GetCurrentTeamAuthPower() {
    return model().heroFormation ? GetAuthTeamPower(*model().heroFormation) : CustomDouble();
}

}  // namespace game
