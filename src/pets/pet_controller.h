#pragma once
#include <cstdint>

#include "app/custom_double.h"
#include "app/ordered_map.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBServerIOBaseRequestModel;
}

namespace game {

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
};

}  // namespace game
