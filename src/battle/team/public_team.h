#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "player/formation.h"

namespace Torvane::Game {
class PBGuildPublicDataModel;
class PBServerTournamentDataModel;
}  // namespace Torvane::Game

namespace game {

struct HeroModel;
struct PetModel;
struct RuneModel;

// A team as other players see it: whom they meet in the tournament, and whom they look up in a guild or a
// profile. Heroes come with all that they wear and have learned, so that they fight as they do for their own
// player.
struct PublicTeam {
    Formation<std::shared_ptr<HeroModel>> heroFormation{6};
    Formation<std::shared_ptr<PetModel>> petFormations;  // as many places as the pet field has
    std::vector<int32_t> relationPets;                   // the kinds of pets that count for bands
    int32_t showPetId = 0;                               // who stands beside the team; 0 for nobody
    std::vector<std::shared_ptr<RuneModel>> equipingRuneModels;

    PublicTeam();
    // Somebody else's, as the server passes it on. What doesn't fit (an unknown hero, pet, rune or piece, a
    // place that doesn't exist) is told in the log and left out.
    explicit PublicTeam(const Torvane::Game::PBServerTournamentDataModel& record);
    explicit PublicTeam(const Torvane::Game::PBGuildPublicDataModel& record);
    void WriteTo(Torvane::Game::PBServerTournamentDataModel& record) const;
    void WriteTo(Torvane::Game::PBGuildPublicDataModel& record) const;

    // The pets without the gaps between them.
    std::vector<std::shared_ptr<PetModel>> GetPets() const;
};

}  // namespace game
