#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/custom_double.h"
#include "app/ordered_map.h"
#include "battle/battle_type.h"
#include "battle/engine/actor_kinds.h"
#include "pets/pet_attrite_model_manager.h"
#include "pets/pet_formation_model.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBPetConfig;
class PBServerIOBaseRequestModel;
}  // namespace Torvane::Game

namespace game {

struct HeroModel;
struct PetFragmentModel;
struct PetModel;

// The player's pets: how they hatch from fragments, where they stand, and what they do in battle.
class PetController : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Pets = std::vector<std::shared_ptr<PetModel>>;
    using Ids = std::vector<int32_t>;

    // --- fragments and hatching
    CustomDouble GetFrameCount(int32_t petId) const;
    bool CheckIsObtainedPet(int32_t petId) const { return GetPetModelByConfigID(petId) != nullptr; }
    // The fragments that it hatches from; nothing for a pet that doesn't exist.
    static std::optional<int32_t> GetBornPetCurrencyNum(int32_t petId);
    // Whether it isn't his yet and hatches from this many fragments.
    bool ObtainPetEnable(int32_t petId, CustomDouble fragmentCount) const;
    // Hatches a pet from the fragments that he has; nothing when it can't hatch.
    std::shared_ptr<PetModel> ObtainPet(int32_t petId);
    // Adds fragments and hatches whoever has enough of them; a new pet is shown at once or with the next
    // pop-up.
    void ObtainFragment(int32_t petId, int32_t fragmentNumbers, bool popupNewNow);
    void ObtainFragment(const OrderedMap<int32_t, CustomDouble>& petFragments, bool popupNewNow);
    // Lets the home screen mark its pet button.
    void TriggerHomeButtonNewBadge();
    // The player has looked at the pet, or at its fragments. Whoever wants that kept saves it.
    void RemovePetNewTag(int32_t petId, bool isObtain);

    // --- lookups
    std::shared_ptr<PetModel> GetPetModelByUUID(const std::string& uuid) const;
    std::shared_ptr<PetModel> GetPetModelByConfigID(int32_t configId) const;
    // How many pets he has of at least this quality or star, and how many bands are complete.
    int32_t GetPetCountByQuality(int32_t quality) const;
    int32_t GetPetCountByStar(int32_t star) const;
    int32_t GetPetBandCount() const;
    // By which pets are compared.
    static CustomDouble GetScore(const PetModel& pet);
    static CustomDouble GetBaseScore(const Torvane::Game::PBPetConfig& pet, int32_t petStar,
                                     int32_t petLevel);
    // Tells the server of the pets that it checks.
    void AddPetChecks(Torvane::Game::PBServerIOBaseRequestModel& request) const;

    // --- the pet that is shown at home and in battle; 0 while he has none
    int32_t GetPerformPetId();
    void SetPerformPet(int32_t petId);
    bool CheckPerformPet(int32_t petId) const;

    // --- places beside the teams. They count from 0, and only stages, tournament and dark rush have them
    std::shared_ptr<PetFormationModel> GetPetFormationModel(int32_t slotOrder,
                                                            BattleType formationType) const;
    // Asks the player whether he wants to buy it.
    void PurchasePetSlot(int32_t slotOrder, BattleType formationType);

    // --- in battle
    // Those who stand beside a team, in the order of their places.
    Pets GetBattlePetFormationList(const std::optional<PetFormation>& formation) const;
    // The places that the player can use.
    int32_t GetBattleEnableSlotCount(const std::optional<PetFormation>& formation) const;
    // The kinds that count for bands: these, and all that have grown enough.
    Ids GetBandablePetIds(const Pets& pets) const;
    // The same of a formation of ids, in the order in which he got them.
    Ids GetBandablePetIds(const Formation<std::string>& formation) const;
    // The ids of the pets alone, which is how teams are told to the server and among pages.
    static Formation<std::string> ConvertStringFormation(const PetFormation& formation);
    // New pets of these kinds, who belong to nobody.
    static Pets MakePets(const Ids& petIds);
    // What pets do for a hero of their own side (User), or against one of the other (Enemy).
    static PetAttriteModelManager GetPetAttributeToHero(const HeroModel& hero, int32_t position,
                                                        const Pets& pets, const Ids& bandPets,
                                                        ActorGroup group);
    // What they do for, or against, any monster.
    static PetAttriteModelManager GetPetAttributeToMonster(const Pets& pets, const Ids& bandPets);

  private:
    PetFragmentModel& GetStock(int32_t petId);
    std::shared_ptr<PetModel> AddFragments(int32_t petId, CustomDouble count, bool marksOwnedPet);
    void WelcomePets(const Pets& newPets, bool popupNewNow);
    void GiveAvatar(int32_t avatarId);
    void PlaceFirstPet(const PetModel& pet);
    void BuySlot(int32_t slotOrder, BattleType formationType);
};

}  // namespace game
