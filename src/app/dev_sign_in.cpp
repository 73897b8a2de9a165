/*
 * Reads the test sign-in from the settings; without an account's name the flag stays closed, even
 * when switched on.
 */
#include "app/dev_sign_in.h"

#include "app/settings.h"

namespace game {

bool DevSignIn::IsPlatformLoginDevFlagOpen() {
    return Settings::IsOn("development.signIn") && !PlatformLoginDevSocialAccountId().empty();
}

std::string DevSignIn::PlatformLoginDevSocialAccountId() {
    return Settings::Get("development.signInAccount");
}

}  // namespace game
