#pragma once
#include <cstdint>
#include <functional>
#include <string>

namespace game {

// Small services of the phone, each a call or two of its own code.

class NativeClipboardWrapper {
  public:
    static void ExportStringToClipboard(const std::string& clipString);
    static std::string ImportStringFromClipboard();
};

class NativeHelperWrapper {
  public:
    static std::string Get_AdvertisingIdentifier();  // empty when the phone doesn't tell
    static double Get_SystemUptimeSeconds();
    static void ClearApplicationIconBadgeNumber() {}  // this phone's icons have none
    static std::string Get_ANDROID_ID();
    static int32_t GetAndroidSDKLevel();
    static std::string BundleVersion();
};

class NativePopupsWrapper {
  public:
    // There is no dialog of the phone's own: this only says so.
    static void ShowPopupsDialog(const std::string& title, const std::string& message,
                                 const std::string& submitLabel, const std::string& cancelLabel,
                                 const std::string& submitMessage, const std::string& cancelMessage);
};

class NativeShareWrapper {
  public:
    static void Share(const std::string& shareText, const std::string& imagePath, const std::string& url,
                      const std::string& subject);
};

// Files that a shop delivers beside the app.
class ObbUtil {
  public:
    static bool IsObbMounted(const std::string& rawPath);
    // The callback hears of each change of the mounted file's state.
    static bool MountObb(const std::string& rawPath, const std::string& key,
                         std::function<void(const std::string& path, int32_t state)> callback);
};

class FeedbackWrapper {
  public:
    // What it asks for: a rating, or a visit of the social page.
    static constexpr int32_t RATING = 0, VISIT = 1;
    static void OpenFeedback(int32_t mode);
};

// Keeps a report of the last error until the app has sent it.
class CrashReporterWrapper {
  public:
    static void RegisterException(const std::string& productName, const std::string& userID,
                                  const std::string& userVersion);
    static void OnCrashTrigger(const std::string& crashTime, const std::string& crashMessage,
                               const std::string& crashStackTrace, const std::string& crashGameData);
    static void OnCrashReportClose(bool isClose);
    static std::string GetLogFilePath();
};

}  // namespace game
