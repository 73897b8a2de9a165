#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace engine {
enum class Key;
}

namespace game {

// The phone that the game believes to run on while it runs on a computer. It answers everything that the game
// asks the phone's own code, and shows a developer and a test what the game has done with it. Its permissions
// come from the settings [phone].
//
// Its walks are kept in the game's data folder. The health services know of them too, so that every source of
// steps counts the same.
class DesktopPhone {
  public:
    // The one that answers now; it begins anew with Reset().
    static DesktopPhone& Current();
    static void Reset();

    struct Share {
        std::string text;
        std::string imagePath;
        std::string subject;
    };
    struct Notification {
        int32_t id = 0;
        std::string title;
        std::string message;
        int64_t dueTicks = 0;      // universal time
        int64_t repeatMillis = 0;  // 0 for once
    };
    std::vector<Share> shares;
    std::vector<Notification> notifications;
    std::vector<std::string> openedSettings;  // pages of the system's settings

    // The computer's keys: Escape is the phone's back button, and F2 takes a hundred steps.
    void OnKey(engine::Key key);
    // The phone is carried for so many steps.
    void Walk(int64_t steps);
    int64_t StepsBetween(int64_t startUnixSeconds, int64_t endUnixSeconds) const;

    // The report that the crash reporter has written last.
    static std::filesystem::path CrashReportFile();

    bool HasPermission(int32_t permission) const;
    // As if the player had chosen in the system's settings.
    void SetPermission(int32_t permission, bool isGranted) { m_permissions[permission] = isGranted; }

  private:
    DesktopPhone();
    void RegisterClipboard();
    void RegisterPermissions();
    void RegisterSystem();
    void RegisterNotifications();
    void RegisterPedometer();
    void RegisterGoogleFit();
    void RegisterSamsungHealth();
    void RegisterFitbit();
    void RegisterCrashReporter();
    void AskForPermission(int32_t permission);

    int64_t StepsOfDay(const std::string& day) const;
    void ReportToday() const;  // as the accelerometer does
    void ReadWalks();
    void SaveWalks() const;

    struct Walked {
        int64_t unixSeconds;
        int64_t steps;
    };
    std::vector<Walked> m_walks;
    std::map<int32_t, bool> m_permissions;
    bool m_reportsSteps = false;  // the accelerometer counts: each walk is told at once
    bool m_countsAllDay = false;  // the pedometer runs: it tells that there is something new
    bool m_hasHealthAccess = false;
    bool m_isCrashReportClosed = false;
};

}  // namespace game
