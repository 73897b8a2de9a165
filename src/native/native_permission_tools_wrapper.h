#pragma once
#include <cstdint>
#include <string>

#include "app/component_singleton.h"

namespace game {

// Asks the phone for permissions. The player's answer comes later, as a message on the bus.
class NativePermissionToolsWrapper : public ComponentSingleton<NativePermissionToolsWrapper> {
  public:
    static constexpr std::string_view FULL_NAME = "Torvane.Game.NativePermissionToolsWrapper";

    enum class PermissionDefines : int32_t { None = 0, WRITE_EXTERNAL_STORAGE = 1, ACTIVITY_RECOGNITION = 2 };

    static constexpr const char* PermissionGrantedDefines = "PERMISSION_GRANTED";
    static constexpr const char* PermissionDeniedDefines = "PERMISSION_DENIED";
    static constexpr const char* PermissionNeededDefines = "PERMISSION_NEEDED";

    static bool HasGrantPermission(PermissionDefines permission);
    static void ShowPermissionDialogRuntime(PermissionDefines permission, const std::string& title,
                                            const std::string& desc);
    static void SendSettingPermissionPage();  // this app's page in the system's settings

    void InitThings() {}
    // The phone may send its answers to this object too.
    void OnMessage(std::string_view method, const std::string& text) override;
};

}  // namespace game
