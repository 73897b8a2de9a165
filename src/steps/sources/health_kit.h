#pragma once
#include <string>
#include <vector>

namespace game {

// Apple's health store, through which a watch counts. It exists on iOS only.
class HealthKitManagerWrapper {
  public:
    static bool IsHealthDataAvailable() { return true; }
    static void SyncSteps(const std::vector<std::string>& days) { (void)days; }
};

// Apple's voice assistant, which tells the day's steps. It exists on iOS only.
class SiriShortcutWrapper {
  public:
    static bool SupportSiriShortcut() { return false; }
    static void ShowAlert(const std::string& title, const std::string& message, const std::string& cta) {
        (void)title, (void)message, (void)cta;
    }
};

}  // namespace game
