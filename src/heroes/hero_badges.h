#pragma once

namespace game {

struct HeroModel;

// The player has seen a hero who was new: his red dots go, on the home screen too, and stay away.
void SeeHero(HeroModel& hero);

// Whom of the player's first team he should raise next: the lowest level that he can raise now. Teams of
// equals win more battles than one strong hero among weak ones.
HeroModel* FindLaggard();
// Somebody of his first team for whose next star all the stones are there.
HeroModel* FindHeroForStar();

}  // namespace game
