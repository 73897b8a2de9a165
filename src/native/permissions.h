#pragma once
#include <string>

namespace game {

// What the game may do on this phone: the questions to the player, and his answers as messages on the bus. A
// part of AppContext.
class Permissions {
  public:
    // Cleared while the phone says that a permission is missing: then no stored report is sent.
    static inline bool hasWritePermissionEnable = true;

    static void ShowWriteStoragePermissionDialog(const std::string& title, const std::string& desc);
    static void ShowActivityRecognitionPermissionDialog();
    static void OnSendSettingPermissionPage();

    // The phone's answer, as JSON.
    static void OnPermissionRequestCallbackInternal(const std::string& message);
};

}  // namespace game
