#pragma once
#include <memory>

#include "engine/base/result.h"

namespace marchlit::protobuf {
class MemberLoginResponseData;
}
namespace Torvane::Game {
class PBServerMemberModel;
}

namespace game {

struct UserModel;

// Turns a login's answer into the player's state: the server's copy if it sent one, else what is in memory or
// on this phone, else a new player.
class SignIn {
  public:
    enum class Outcome {
        Ready,     // he can play
        Restored,  // the server's copy has taken the place of the phone's: the game must start anew
    };
    // An error when nothing that he does could be kept; then nobody is signed in.
    static engine::Result<Outcome> TakeOver(const marchlit::protobuf::MemberLoginResponseData& login);

    // Makes a model the signed-in player's state. With `replacesFile` it takes the place of everything that
    // his file holds, in the same save.
    static engine::Result<void> InitUserContext(std::unique_ptr<UserModel> model, bool replacesFile);

    // The server's copy of a player, as the member's record brings it; nothing when it holds none that can be
    // read.
    static std::unique_ptr<UserModel> ReadServerCopy(const Torvane::Game::PBServerMemberModel& member);
};

}  // namespace game
