#pragma once
#include <cstdint>
#include <deque>
#include <string>
#include <utility>
#include <vector>

namespace game {

enum class FocusStepFlags : int32_t {
    None = 0,
    OnFocusCall = 1,
    OnSharedLinkCall = 16,
    OnFocuasAndSharedLink = 17
};

// What the app does when it leaves the screen, comes back, ends, or is opened by a link. A part of
// AppContext.
class AppEvents {
  public:
    static inline int32_t focusStepMask = 0;  // FocusStepFlags
    static inline bool isRelaunch = false;
    static inline bool isNewSessionToEernEnergyOrder = true;
    static inline std::string sharedLinkFriendID;  // of the last link that invites to a friendship
    static inline bool isRequestAddFriendTrigger = false;
    // Messages of a watch, as JSON, that came before a player was there; the oldest first.
    static inline std::deque<std::string> AppleWatchRewardCache;

    static void OnApplicationPause(bool pauseStatus);
    static void OnApplicationFocus(bool focusStatus);
    static void OnApplicationQuit();
    static void OnFocusWithoutRelaunch();
    static void OnFocusWithRelaunch();
    static void OnRelaunchAppStateHandle() { isRelaunch = false; }

    static void OnAndroidBackButtonPressed(const std::string& message);
    static void OnOpenURL(const std::string& message);
    static void OnOpenURLFromSharedLink(const std::string& shortID);
    static void OnWatchSessionDidReceiveMessage(const std::string& messageString);
    // Tells the watch which chests were read. This phone has no way to it.
    static void SendUpdateUUIDMessageToWatch(const std::vector<std::string>& uuids) { (void)uuids; }

    // The names and values behind a link's "?"; a name without a value has an empty one. Nothing is decoded.
    using Query = std::vector<std::pair<std::string, std::string>>;
    static Query ParseQueryString(std::string_view text);

  private:
    static void OnLeave();
    static void OnComeBack();
};

}  // namespace game
