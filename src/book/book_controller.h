#pragma once
#include <cstdint>
#include <vector>

#include "player/user_context.h"

namespace Torvane::Game {
class PBPrivilegeConfig;
}

namespace game {

// The book of everything that was found; full pages bring privileges.
class BookController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
    // The granted privileges of this type.
    std::vector<const Torvane::Game::PBPrivilegeConfig*> FindPrivilege(int32_t privilegeType) const;
};

}  // namespace game
