#pragma once
#include <cstdint>

namespace game {

// Where steps can come from; stored and sent as a number. Those without a remark have no way into the game.
enum class SyncOption : int32_t {
    None = 0,
    Phone = 1,  // the phone's own counter
    Health = 2,
    Xiaomi = 3,
    Fitbit = 4,  // over the web
    Jawbone = 5,
    Moves = 6,
    Ledongli = 7,
    AppleWatch = 8,      // over HealthKit
    GoogleFit = 9,       // over the service on the phone
    SamsungHealth = 10,  // over the service on the phone
};

// Whether the player lets the game read a source.
enum class SyncAuthState : int32_t { NotAuthed = 0, AuthSuccessed = 1, AuthFailed = 2, NotSure = 3 };

}  // namespace game
