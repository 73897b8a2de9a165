#include "mail/invite_code_controller.h"

namespace game {

void InviteCodeController::Init() {}

}  // namespace game
