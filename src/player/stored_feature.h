#pragma once

namespace Torvane::Game {
class PBUserModel;
}

namespace game {

struct UserModel;
class UserRows;

// How one feature keeps its share of what the player owns: in his file on this device, and in the record that
// is his backup. Each room defines its own in a file named ..._storage.cpp; src/player/user_storage.cpp lists
// them and calls them in turn. All look at nothing but the model that they are given, which may be that of
// somebody who isn't signed in, and none of them asks the server, tells others or saves elsewhere.
//
// What fits nowhere any more (its table row is gone, there is no such slot) is logged and left out of play;
// it never ends a login.
struct StoredFeature {
    // Gives a new model what every player has from the beginning, so that nobody finds nothing there.
    void (*begin)(UserModel& model) = nullptr;
    void (*save)(const UserModel& model) = nullptr;
    void (*load)(UserModel& model, UserRows& rows) = nullptr;
    void (*write)(const UserModel& model, Torvane::Game::PBUserModel& record) = nullptr;
    void (*read)(const Torvane::Game::PBUserModel& record, UserModel& model) = nullptr;
};

extern const StoredFeature STORED_WALLET, STORED_TIMERS, STORED_FLAGS, STORED_PROFILE;
extern const StoredFeature STORED_ANALYTICS, STORED_SETTINGS, STORED_TUTORIAL, STORED_INVITE_CODES;
extern const StoredFeature STORED_STEPS, STORED_DAILY_HEALTH, STORED_TALENTS;
extern const StoredFeature STORED_HEROES, STORED_SKINS, STORED_GEAR, STORED_RUNES, STORED_PETS, STORED_TEAMS;
extern const StoredFeature STORED_STAGES, STORED_TOURNAMENT, STORED_DARK_RUSH, STORED_EXPLORE;
extern const StoredFeature STORED_QUESTS, STORED_BOOK, STORED_STORE, STORED_FRUIT_MACHINES;

}  // namespace game
