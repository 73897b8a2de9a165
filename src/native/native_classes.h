#pragma once

namespace game {

// The classes of the phone's own code, by the names under which they are called.
struct NativeClasses {
    static constexpr const char* ClipboardTools = "com.torvane.components.libpedometer.ClipboardTools";
    static constexpr const char* PermissionTools = "com.torvane.components.libpedometer.PermissionTools";
    static constexpr const char* CrashReporterTools =
        "com.torvane.components.libpedometer.CrashReporterTools";
    static constexpr const char* NotificationTools = "com.torvane.components.libpedometer.NotificationTools";
    static constexpr const char* PedometerManager = "com.torvane.components.libpedometer.PedometerManager";
    static constexpr const char* GoogleFitService = "com.torvane.components.libpedometer.GoogleFitService";
    static constexpr const char* SamsungHealthManager =
        "com.torvane.components.libsamsunghealth.SamsungHealthManager";
    // Takes the place of Fitbit's web service on a computer.
    static constexpr const char* Fitbit = "fitbit";
    static constexpr const char* ObbUtil = "obb.component.torvane.obbutil.ObbUtil";
    // Of the phone's system, as far as the game asks it.
    static constexpr const char* System = "android";
};

}  // namespace game
