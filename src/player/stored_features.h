#pragma once
#include "player/stored_feature.h"

namespace game {

// Everything that is kept of a player, in the order in which it is written and read. The row of the player
// himself is read before and written after.
inline constexpr const StoredFeature* STORED_FEATURES[] = {
    &STORED_WALLET,  &STORED_TALENTS,        &STORED_TIMERS,       &STORED_TEAMS,    &STORED_STEPS,
    &STORED_STAGES,  &STORED_FLAGS,          &STORED_TUTORIAL,     &STORED_SKINS,    &STORED_GEAR,
    &STORED_HEROES,  &STORED_STORE,          &STORED_QUESTS,       &STORED_SETTINGS, &STORED_TOURNAMENT,
    &STORED_PROFILE, &STORED_DARK_RUSH,      &STORED_INVITE_CODES, &STORED_PETS,     &STORED_DAILY_HEALTH,
    &STORED_RUNES,   &STORED_FRUIT_MACHINES, &STORED_BOOK,         &STORED_EXPLORE,  &STORED_ANALYTICS,
};

}  // namespace game
