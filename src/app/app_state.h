#pragma once
#include <atomic>
#include <cstdint>
#include <memory>

namespace game {

class UserContext;

enum class AppRunningMode : int32_t {
    None = 0,
    NormalMode = 1,  // the server has answered; features that need it may run
};

// The state of the app and of its login flow.
class AppState {
  public:
    // The signed-in player's state: nothing before the first login and after a relaunch.
    static UserContext* CurrentUserContext();
    static void SetCurrentUserContext(std::unique_ptr<UserContext> userContext);

    static inline AppRunningMode runningMode = AppRunningMode::None;
    // The start-up has finished for the current player; only then does a return to the app log in again.
    static inline bool isCurrentUserActive = false;
    static inline bool afterApplicationQuit = false;
    // An ad or another flow leaves the app for a moment: coming back doesn't check the login.
    static inline bool closeMemberLogin = false;
    // The player's data may be written only while this is set. Saves in the background look at it too.
    static inline std::atomic<bool> IsValidByLoginFlow = false;
    // A login begun on coming back hasn't been answered yet.
    static inline bool s_WaitingMemberLoginRequest = false;
    static inline bool LoginNeedRelaunch = false;
    // Set from whichever thread the analytics platform answers on.
    static inline std::atomic<bool> IsAnalyticsServiceAvailable = false;
};

}  // namespace game
