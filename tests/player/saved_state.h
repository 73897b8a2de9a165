#pragma once
#include <string>

namespace game {

struct RowColumn;
struct UserModel;

// The value that the row has in this column, as text.
std::string Describe(const RowColumn& column, const void* row);

// Holds what the player has in memory against what his file says, and fails for each value that nobody has
// saved: it would be lost if the phone died now. What a test writes into the model itself, it must save.
// Everything is saved afterwards.
void ExpectSaved(const UserModel& model);

}  // namespace game
