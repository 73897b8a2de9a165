#pragma once
#include <memory>
#include <string>

#include "app/custom_double.h"
#include "player/formation.h"
#include "player/user_context.h"

namespace game {

struct HeroModel;
struct PublicTeam;

// The player's teams: who fights on which place, and how strong they are together.
class Teams : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using HeroFormation = Formation<std::string>;  // ids of heroes

    static HeroFormation AllocDefaultHeroFormation() { return HeroFormation(SLOTS); }
    // A new player's first hero stands alone.
    HeroFormation GetDefaultHeroFormation() const { return PlaceFirstHero(4); }
    HeroFormation GetDefaultTournamentHeroFormation() const { return PlaceFirstHero(1); }

    // The heroes on these places, as far as they are his.
    Formation<std::shared_ptr<HeroModel>> GetHeroes(const HeroFormation& formation) const;
    CustomDouble GetTeamPower(const HeroFormation& formation) const;
    // What the server compares: the highest power that a team of his ever had. This one raises it when it is
    // stronger; whoever wants that kept saves the tournament.
    CustomDouble GetAuthTeamPower(const HeroFormation& formation);
    // Of his first team.
    CustomDouble GetCurrentTeamPower() const;
    CustomDouble GetCurrentTeamAuthPower();

    // What others get to see of a team, with the pets of these ids beside it.
    PublicTeam GetPublicTeam(const HeroFormation& heroes, const Formation<std::string>& pets);

  private:
    static constexpr int SLOTS = 6;
    HeroFormation PlaceFirstHero(int slot) const;
};

}  // namespace game
