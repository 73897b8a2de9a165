#include "book/book_controller.h"

namespace game {

void BookController::Init() {}
std::vector<const Torvane::Game::PBPrivilegeConfig*> BookController::FindPrivilege(
    int32_t privilegeType) const {
    (void)privilegeType;
    return {};
}

}  // namespace game
