#pragma once
#include <cstdint>
#include <functional>
#include <string>

namespace game {

// Samsung Health, as far as the game reads it.
class SamsungHealthWrapper {
  public:
    // What may be wrong with a connection.
    struct HealthConnectionErrorResult {
        enum : int32_t {
            SUCCESS = -1,
            PLATFORM_INITIALIZING = -2,
            USER_PASSWORD_POPUP = -3,
            UNKNOWN = 0,
            CONNECTION_FAILURE = 1,
            PLATFORM_NOT_INSTALLED = 2,
            OLD_VERSION_SDK = 3,
            OLD_VERSION_PLATFORM = 4,
            TIMEOUT = 5,
            PLATFORM_DISABLED = 6,
            USER_PASSWORD_NEEDED = 7,
            PLATFORM_SIGNATURE_FAILURE = 8,
            USER_AGREEMENT_NEEDED = 9,
        };
    };
    // How an attempt to connect has ended. With a resolution, the player can do something about a failure.
    using ConnectCallback = std::function<void(bool success, bool hasResolution, int32_t code)>;

    static void Init(ConnectCallback connectCallback);

    // These connect first if nobody has; a failure of that is told to the player.
    static bool HasPermissions();
    static void RequirePermissions(std::function<void(bool success)> callback);
    static void QueryDaySteps(const std::string& dayString,
                              std::function<void(const std::string& day, int32_t steps)> callback);
};

}  // namespace game
