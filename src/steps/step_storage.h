#pragma once
#include <vector>

namespace game {

struct DBStepActivity;
struct UserModel;

// A backup holds only the last days of walking. This takes those before them from the player's file, which
// the backup is about to replace, into its history, and returns them to be written again.
std::vector<DBStepActivity> KeepEarlierStepDays(UserModel& backup);

}  // namespace game
