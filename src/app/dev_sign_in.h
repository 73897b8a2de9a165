#pragma once
#include <cstdint>
#include <string>

namespace game {

// On a developer's machine, which has no platform account, the game may sign in with a test account. Off
// unless the settings say otherwise: development.signIn and development.signInAccount.
class DevSignIn {
  public:
    static bool IsPlatformLoginDevFlagOpen();
    static constexpr int32_t PlatformLoginDevEnum = 4;  // as an account of GooglePlay
    static std::string PlatformLoginDevSocialAccountId();
};

}  // namespace game
