#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace Torvane::Game {
class PBPetConfig;
class PBPetVariationCollectionModel;
}  // namespace Torvane::Game

namespace game {

// The gifts that a pet draws by chance: one for each slot, and a slot opens with a star. No two come from the
// same group. The player can lock those that he likes, and pay for a new draw of the others.
class PetVariationModel {
  public:
    static constexpr int MAX_PET_PROPERTY_COUNT = 8;
    static constexpr int32_t NONE = -1;

    struct Slot {
        int32_t randomId = NONE;       // the group, a row of PBPetRandomAttributeConfig
        int32_t attritebuteId = NONE;  // what was drawn from it
        bool openState = false;
        bool lockState = false;

        bool CheckVariationRefreshState() const { return openState && !lockState; }
    };

    // All slots are closed.
    PetVariationModel() = default;
    // What makes no sense in a record is a closed slot, which opens again by its star.
    explicit PetVariationModel(const Torvane::Game::PBPetVariationCollectionModel& record);
    Torvane::Game::PBPetVariationCollectionModel ToRecord(int32_t petId) const;
    // The same as the Base64 that the pet's row holds.
    static PetVariationModel FromText(const std::string& text);
    std::string ToText(int32_t petId) const;

    // The slots count from 0.
    const Slot& operator[](int order) const { return m_slots.at(size_t(order)); }
    auto begin() const { return m_slots.begin(); }
    auto end() const { return m_slots.end(); }
    int GetVariationOpenCount() const;
    int GetVariationRefreshableCount() const;  // open and not locked

    // Opens every slot that a pet of this star has. One for which no group is left stays closed.
    void SetVariationModels(const Torvane::Game::PBPetConfig& pet, int32_t petStar);
    // Whether a new draw could bring anything.
    bool CanRollVariation(const Torvane::Game::PBPetConfig& pet) const;
    // Draws anew for all slots that are open and not locked. One for which no group is left keeps what it
    // has.
    void RollVariation(const Torvane::Game::PBPetConfig& pet);
    // False for a slot without a gift: it can't be locked.
    bool SetLockState(int order, bool lockState);

  private:
    using Ids = std::vector<int32_t>;

    static bool Draw(const Torvane::Game::PBPetConfig& pet, const Ids& takenGroups, Slot& slot);
    Ids GetLockVariationRandomIds() const;

    std::array<Slot, MAX_PET_PROPERTY_COUNT> m_slots;
};

}  // namespace game
