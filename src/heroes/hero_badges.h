#pragma once

namespace game {

struct HeroModel;

// The player has seen a hero who was new: his red dots go, on the home screen too, and stay away.
void SeeHero(HeroModel& hero);

}  // namespace game
