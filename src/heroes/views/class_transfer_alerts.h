#pragma once
#include "heroes/hero_stars.h"

namespace game {

// Lets the player choose a hero's next class; the star or the gems that it takes are tested before.
void OpenClassTransfer(const HeroModel& hero, HeroStars::HeroTransferActionType actionType);

// He has won the stars of the higher classes, and is still in his first one.
bool HasOutgrownHisClass(const HeroModel& hero);
constexpr int32_t STARS_OF_HIGHER_CLASSES = 6;

}  // namespace game
