#pragma once
#include <string>

#include "app/custom_double.h"
#include "player/formation.h"
#include "player/user_context.h"

namespace game {

// The player's teams: who fights on which place, and how strong they are together.
class Teams : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using HeroFormation = Formation<std::string>;  // ids of heroes

    static HeroFormation AllocDefaultHeroFormation() { return HeroFormation(SLOTS); }
    // A new player's first hero stands alone.
    HeroFormation GetDefaultHeroFormation() const { return PlaceFirstHero(4); }
    HeroFormation GetDefaultTournamentHeroFormation() const { return PlaceFirstHero(1); }

    // Of the heroes on these places, as far as they are his. The second one is what the server compares.
    CustomDouble GetTeamPower(const HeroFormation& formation) const;
    CustomDouble GetAuthTeamPower(const HeroFormation& formation) const;
    // Of his first team.
    CustomDouble GetCurrentTeamPower() const;
    // The highest power that the team ever had; a stronger team raises it.
    CustomDouble GetCurrentTeamAuthPower();

  private:
    static constexpr int SLOTS = 6;
    HeroFormation PlaceFirstHero(int slot) const;
};

}  // namespace game
