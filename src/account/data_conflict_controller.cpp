#include "account/data_conflict_controller.h"

namespace game {

void DataConflictController::Init() {}

}  // namespace game
