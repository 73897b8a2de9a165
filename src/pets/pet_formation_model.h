#pragma once
#include <cstdint>
#include <string>

#include "player/formation.h"
#include "storage/rows/pet_rows.h"

namespace Torvane::Game {
class PBPetFormationModel;
}

namespace game {

enum class PetFormationType : int32_t { None = 0, PVE = 1, PVP = 2, DARK_RUSH = 3 };

// One place beside a team, and the pet that stands there.
struct PetFormationModel {
    int32_t orderId = 0;  // from 1
    PetFormationType formationType = PetFormationType::None;
    std::string petId;  // empty for none
    bool purchasedState = false;

    PetFormationModel() = default;
    // An empty place; one that costs nothing is bought already.
    PetFormationModel(int32_t orderId, PetFormationType formationType);
    explicit PetFormationModel(const DBPetFormationModel& row);
    explicit PetFormationModel(const Torvane::Game::PBPetFormationModel& record);
    DBPetFormationModel ToDBModel() const;
    Torvane::Game::PBPetFormationModel ConvertToProtoBuffer() const;

    int32_t GetFormationIndex() const { return orderId - 1; }
    bool CheckLockState(int32_t userLevel) const;
    double GetPurchasePrice() const;  // in gems
    // Lets a pet stand here, or nobody, if the player can use the place at his level.
    void SetPetId(const std::string& id, int32_t userLevel);
};

using PetFormation = Formation<std::shared_ptr<PetFormationModel>>;

// All places of a kind, without pets.
PetFormation GetDefaultPetFormation(PetFormationType formationType);

}  // namespace game
