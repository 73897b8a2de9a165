#pragma once
#include <cstdint>

#include "player/user_context.h"

namespace game {

struct RuneModel;

// The player's runes, and the mines that they come from.
class RuneController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Its step of the login: mines, and what runes give to heroes.
    void Init();
    bool IsPackageFull() const;
    // Adds a new rune to the bag, even to a full one, and saves it.
    RuneModel* ObtainRune(int32_t runeId);
};

}  // namespace game
