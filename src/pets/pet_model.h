#pragma once
#include <cstdint>
#include <vector>

#include "app/custom_double.h"
#include "pets/pet_attrite_model_manager.h"
#include "pets/pet_variation_model.h"
#include "storage/rows/pet_rows.h"

namespace Torvane::Game {
class PBPetConfig;
class PBPetFragmentModel;
class PBPetModel;
}  // namespace Torvane::Game

namespace game {

// Whom a pet reaches: heroes of its own side, heroes of another player's, or monsters.
struct PetPreference {
    enum : int32_t {
        HERO_CLASS_DEFINE = 1,
        PLAYER_BATTLE_POSITION_DEFINE = 2,
        ENEMY_CLASS_DEFINE = 3,
        ENEMY_BATTLE_POSITION_DEFINE = 4,
        ENEMY_ALL_DEFINE = 5,  // monsters only
    };
};

// Something that a pet can do from a level on.
struct PetGift {
    int32_t activeLevel;
    int32_t attriteuteId;  // row of PBPetAttributeConfig
};

// Something that a pet can do while all its friends are there.
struct PetBand {
    std::vector<int32_t> activeBandIds;
    int32_t attriteuteId;
};

// A pet: the player's own, another player's, or one that only joins a battle. What it can do follows from its
// level, its star and the tables, and is computed when somebody asks. Who may change it, and at what price,
// is up to the groups beside it.
struct PetModel : DBPetModel {
    using Ids = std::vector<int32_t>;
    static constexpr double RATE_PER_FAILURE = 0.02;  // what a failure adds to the chance of the next star

    PetVariationModel variationModel;

    // A new pet of this kind, which has drawn its first variations.
    explicit PetModel(int32_t petId);
    explicit PetModel(const DBPetModel& row);
    explicit PetModel(const Torvane::Game::PBPetModel& record);
    DBPetModel ToDBModel() const;
    Torvane::Game::PBPetModel ConvertToProtoBuffer() const;

    // A pet whose row is gone from the tables is kept, but takes no part in the game.
    bool IsKnown() const { return Config() != nullptr; }
    const Torvane::Game::PBPetConfig* Config() const;
    int32_t PetStar() const;
    int32_t PetLevel() const { return growLevel + 1; }

    // --- growing, without asking whether it may
    void UpgradeLevel(int32_t upgradeDelta);
    // With a resetLevel from 0 on the pet falls back to the level above that.
    void UpgradeStar(int32_t upgradeDelta, int32_t resetLevel);
    void RefreshVariation();
    // The chance of its next star, without what the pet book adds.
    double GetStarupSuccessRate() const;

    // --- what it can do
    bool Reaches(int32_t preference, int32_t classOrPosition) const;
    std::vector<PetGift> GetGifts() const;
    std::vector<PetBand> GetBands() const;
    AttributeTable GetBaseAttributes() const;
    // At any level; the coefficient comes with the star.
    static AttributeTable GetBaseAttriteBute(const Torvane::Game::PBPetConfig& pet, int32_t petLevel,
                                             double petStarCoefficient);
    // All of it together, with those bands whose pets are among these.
    PetAttriteModelManager GetAttributes(const Ids& bandPets) const;

  private:
    void OpenVariations();
};

// The fragments that the player has of one pet. Of a pet that the tables don't know they are kept.
struct PetFragmentModel : DBPetFragmentModel {
    explicit PetFragmentModel(int32_t petId) : DBPetFragmentModel{.id = petId} {}
    explicit PetFragmentModel(const DBPetFragmentModel& row) : DBPetFragmentModel(row) {}
    explicit PetFragmentModel(const Torvane::Game::PBPetFragmentModel& record);
    const DBPetFragmentModel& ToDBModel() const { return *this; }
    Torvane::Game::PBPetFragmentModel ConvertToProtoBuffer() const;

    void EarnFragment(CustomDouble count);
    void SpendFragment(CustomDouble count);  // never below 0
};

}  // namespace game
