#include "native/native_wrappers.h"

#include "app/identifies.h"
#include "engine/base/log.h"
#include "native/native_classes.h"
#include "native/native_plugins.h"
#include "settings/page_paths.h"
#include "ui/page_manager.h"

namespace game {

void NativeClipboardWrapper::ExportStringToClipboard(const std::string& clipString) {
    NativePlugins::Invoke(NativeClasses::ClipboardTools, "copyTextToClipboard", {clipString});
}

std::string NativeClipboardWrapper::ImportStringFromClipboard() {
    return NativePlugins::Call<std::string>(NativeClasses::ClipboardTools, "getTextFromClipboard");
}

std::string NativeHelperWrapper::Get_AdvertisingIdentifier() {
    return NativePlugins::Call<std::string>(NativeClasses::System, "AdvertisingId");
}

double NativeHelperWrapper::Get_SystemUptimeSeconds() {
    return double(NativePlugins::Call<int64_t>(NativeClasses::System, "UptimeMillis")) / 1000;
}

std::string NativeHelperWrapper::Get_ANDROID_ID() {
    return NativePlugins::Call<std::string>(NativeClasses::System, "AndroidId");
}
int32_t NativeHelperWrapper::GetAndroidSDKLevel() {
    return NativePlugins::Call<int32_t>(NativeClasses::System, "SdkLevel");
}
std::string NativeHelperWrapper::BundleVersion() {
    return NativePlugins::Call<std::string>(NativeClasses::System, "VersionCode");
}

void NativePopupsWrapper::ShowPopupsDialog(const std::string&, const std::string&, const std::string&,
                                           const std::string&, const std::string&, const std::string&) {
    engine::LogError("not surpport yet!");
}

void NativeShareWrapper::Share(const std::string& shareText, const std::string& imagePath, const std::string&,
                               const std::string& subject) {
    NativePlugins::Invoke(NativeClasses::System, "Share", {shareText, imagePath, subject});
}

bool ObbUtil::IsObbMounted(const std::string& rawPath) {
    return NativePlugins::Call<bool>(NativeClasses::ObbUtil, "isObbMounted", {rawPath});
}

bool ObbUtil::MountObb(const std::string& rawPath, const std::string& key,
                       std::function<void(const std::string& path, int32_t state)> callback) {
    NativePlugins::Register(
        NativeClasses::ObbUtil, "OnObbStateChange", [callback](const NativeArguments& arguments) {
            if (callback && arguments.size() == 2 && std::holds_alternative<std::string>(arguments[0]) &&
                std::holds_alternative<int32_t>(arguments[1]))
                callback(std::get<std::string>(arguments[0]), std::get<int32_t>(arguments[1]));
            return NativeValue();
        });
    return NativePlugins::Call<bool>(NativeClasses::ObbUtil, "mountObb", {rawPath, key});
}

void FeedbackWrapper::OpenFeedback(int32_t mode) {
    UiParams uiParams;
    uiParams.Set(Identifies::FEEDBACK_PARAM, mode);
    PageManager::OpenPage(PagePaths::Feedback, uiParams);
}

void CrashReporterWrapper::RegisterException(const std::string& productName, const std::string& userID,
                                             const std::string& userVersion) {
    NativePlugins::Invoke(NativeClasses::CrashReporterTools, "Init",
                          {int32_t(0), productName, userID, userVersion});
}

void CrashReporterWrapper::OnCrashTrigger(const std::string& crashTime, const std::string& crashMessage,
                                          const std::string& crashStackTrace,
                                          const std::string& crashGameData) {
    NativePlugins::Invoke(NativeClasses::CrashReporterTools, "OnEngineCrashTrigger",
                          {crashTime, crashMessage, crashStackTrace, crashGameData});
}

void CrashReporterWrapper::OnCrashReportClose(bool isClose) {
    NativePlugins::Invoke(NativeClasses::CrashReporterTools, "onCrashReportClose",
                          {int32_t(isClose ? 1 : 0)});
}

std::string CrashReporterWrapper::GetLogFilePath() {
    return NativePlugins::Call<std::string>(NativeClasses::CrashReporterTools, "GetLogFileName");
}

}  // namespace game
