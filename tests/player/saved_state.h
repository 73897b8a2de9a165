#pragma once

namespace game {

struct UserModel;

// Holds what the player has in memory against what his file says, and fails for each value that nobody has
// saved: it would be lost if the phone died now. What a test writes into the model itself, it must save.
// Everything is saved afterwards.
void ExpectSaved(const UserModel& model);

}  // namespace game
