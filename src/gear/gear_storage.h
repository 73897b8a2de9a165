#pragma once

namespace game {

struct UserModel;

// Writes the latest pieces of each kind in place of those that were written before.
void SaveGearStatsRows(const UserModel& model);

}  // namespace game
