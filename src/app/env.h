#pragma once

namespace game {

// What this build of the app is.
struct Env {
    static constexpr bool IS_DEV = false;
    static constexpr bool IS_CHINA_SERVER = false;
    static constexpr bool IS_BETA_SERVER = false;
    static constexpr const char* VERSION = "5.0.1";
};

}  // namespace game
