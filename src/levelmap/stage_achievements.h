#pragma once

namespace game {

class UserContext;

// Tells the phone's game service which lands of the first difficulty the player has won.
void CheckCompleteStagesAchievements(UserContext& player);

}  // namespace game
