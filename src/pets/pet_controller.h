#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "app/custom_double.h"
#include "app/ordered_map.h"
#include "battle/engine/actor_kinds.h"
#include "pets/pet_attrite_model_manager.h"
#include "pets/pet_formation_model.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBMonsterConfig;
class PBServerIOBaseRequestModel;
}  // namespace Torvane::Game

namespace game {

struct HeroModel;
struct PetModel;

// The player's pets, and the fragments on the way to them.
class PetController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
    // Adds fragments and hatches whoever has enough of them; a new pet is shown at once or with the next
    // pop-up.
    void ObtainFragment(int32_t petId, int32_t fragmentNumbers, bool popupNewNow);
    void ObtainFragment(const OrderedMap<int32_t, CustomDouble>& petFragments, bool popupNewNow);
    // Tells the server of the pets that it checks.
    void AddPetChecks(Torvane::Game::PBServerIOBaseRequestModel& request) const;

    // --- in battle
    using Pets = std::vector<std::shared_ptr<PetModel>>;
    using Ids = std::vector<int32_t>;
    // Those who stand beside a team, in the order of their places.
    Pets GetBattlePetFormationList(const std::optional<PetFormation>& formation) const;
    // The places that the player can use.
    int32_t GetBattleEnableSlotCount(const std::optional<PetFormation>& formation) const;
    // The kinds that count for bands: these, and all that have grown enough.
    Ids GetBandablePetIds(const Pets& pets) const;
    // The one who is shown.
    int32_t GetPerformPetId();
    // New pets of these kinds, who belong to nobody.
    static Pets MakePets(const Ids& petIds);
    // What pets do for a hero of their own side (User), or against one of the other (Enemy).
    static PetAttriteModelManager GetPetAttributeToHero(const HeroModel& hero, int32_t position,
                                                        const Pets& pets, const Ids& bandPets,
                                                        ActorGroup group);
    static PetAttriteModelManager GetPetAttributeToMonster(const Torvane::Game::PBMonsterConfig& monster,
                                                           int32_t position, const Pets& pets,
                                                           const Ids& bandPets);
};

}  // namespace game
