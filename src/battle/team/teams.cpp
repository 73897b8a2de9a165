/*
 * Turns formations of hero ids into the player's own heroes, and draws from them the sums of power
 * and the picture that others get. GetHeroes is the step on which all of these rest: an id that he
 * doesn't own becomes an empty place, so it adds no power and isn't shown. GetAuthTeamPower also
 * changes the model, because it keeps the highest sum so far.
 */
#include "battle/team/teams.h"

#include <algorithm>

#include "battle/team/public_team.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "pets/pet_controller.h"
#include "player/user_model.h"
#include "tournament/tournament_model.h"

namespace game {

Teams::HeroFormation Teams::PlaceFirstHero(int slot) const {
    HeroFormation formation = AllocDefaultHeroFormation();
    formation[slot] = player<HeroController>().GetFirstHeroId();
    return formation;
}

Formation<std::shared_ptr<HeroModel>> Teams::GetHeroes(const HeroFormation& formation) const {
    // The places share the models with OwnedHeros, so a change to a hero shows in both.
    Formation<std::shared_ptr<HeroModel>> heroes(formation.Capacity());
    for (int slot = 0; slot < formation.Capacity(); ++slot)
        for (const auto& hero : model().OwnedHeros)
            if (!formation[slot].empty() && hero->id == formation[slot]) heroes[slot] = hero;
    return heroes;
}

CustomDouble Teams::GetTeamPower(const HeroFormation& formation) const {
    CustomDouble power = 0;
    for (const auto& hero : GetHeroes(formation))
        if (hero) power += hero->Power();
    return power;
}

CustomDouble Teams::GetAuthTeamPower(const HeroFormation& formation) {
    double power = 0;
    for (const auto& hero : GetHeroes(formation))
        if (hero) power += hero->AuthPower();
    // A reference into the model, so the next line raises the record itself. With a record of 500,
    // a team of 450 gives 500, while one of 620 gives 620 and leaves it as the new record.
    double& highest = model().tournamentModel->maxPower;
    highest = std::max(highest, power);
    return highest;
}

CustomDouble Teams::GetCurrentTeamPower() const {
    return model().heroFormation ? GetTeamPower(*model().heroFormation) : CustomDouble();
}
CustomDouble Teams::GetCurrentTeamAuthPower() {
    return model().heroFormation ? GetAuthTeamPower(*model().heroFormation) : CustomDouble();
}

PublicTeam Teams::GetPublicTeam(const HeroFormation& heroes, const Formation<std::string>& pets) {
    PetController& owner = player<PetController>();
    PublicTeam team;
    team.heroFormation = GetHeroes(heroes);
    for (int slot = 0; slot < pets.Capacity(); ++slot)
        if (!pets[slot].empty()) team.petFormations.Set(owner.GetPetModelByUUID(pets[slot]), slot);
    // Needs the pets to be on their places already, since GetPets reads them from the team.
    team.relationPets = owner.GetBandablePetIds(team.GetPets());
    team.showPetId = owner.GetPerformPetId();
    team.equipingRuneModels = model().equipingRuneModels;
    return team;
}

}  // namespace game
