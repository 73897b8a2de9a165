#pragma once
#include <cstdint>

namespace game {

struct HeroModel;

// The player has seen a hero who was new: his red dots go, on the home screen too, and stay away.
void SeeHero(HeroModel& hero);

// Whom of the player's first team he should raise next: the lowest level that he can raise now. Teams of
// equals win more battles than one strong hero among weak ones.
HeroModel* FindLaggard();
// The same when somebody has forgotten him, since the other one has been raised again and again.
HeroModel* FindLaggardFarBehind(const HeroModel& other);
// Where he wears a piece that was forgotten while he rose: it is the bluntest of his, and a few levels cost
// next to nothing of the player's coins. 0 for nowhere, and for whoever isn't in the first team.
int32_t FindForgottenGear(const HeroModel& hero);
// Somebody of his first team for whose next star all the stones are there.
HeroModel* FindHeroForStar();

}  // namespace game
