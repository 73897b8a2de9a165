#include "runes/rune_controller.h"

namespace game {

void RuneController::Init() {}
bool RuneController::IsPackageFull() const { return false; }
RuneModel* RuneController::ObtainRune(int32_t runeId) {
    (void)runeId;
    return nullptr;
}

}  // namespace game
