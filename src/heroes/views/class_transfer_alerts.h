#pragma once
#include "heroes/hero_stars.h"

namespace game {

// Lets the player choose a hero's next class; the star or the gems that it takes are tested before.
void OpenClassTransfer(const HeroModel& hero, HeroStars::HeroTransferActionType actionType);

}  // namespace game
