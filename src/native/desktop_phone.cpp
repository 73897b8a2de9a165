#include "native/desktop_phone.h"

#include "app/date_time_util.h"
#include "app/settings.h"
#include "engine/base/device.h"
#include "engine/base/json.h"
#include "engine/base/static_state.h"
#include "engine/files/whole_file.h"
#include "engine/input/keyboard.h"
#include "native/native_classes.h"
#include "native/native_permission_tools_wrapper.h"
#include "native/native_plugins.h"

namespace game {
namespace {

using engine::Json;
using Permission = NativePermissionToolsWrapper::PermissionDefines;

std::unique_ptr<DesktopPhone>& GetPhone() {
    static std::unique_ptr<DesktopPhone> s_phone;
    return s_phone;
}

template <class T>
T Get(const NativeArguments& arguments, size_t place) {
    const T* value = place < arguments.size() ? std::get_if<T>(&arguments[place]) : nullptr;
    return value ? *value : T{};
}

std::string SettingOf(int32_t permission) {
    return permission == int32_t(Permission::WRITE_EXTERNAL_STORAGE) ? "phone.storagePermission"
                                                                     : "phone.activityPermission";
}

// A list of one day and its steps.
std::string Day(DateTime day, int64_t steps) {
    return Json(Json::List{Json::Object{{"date", DateTimeUtil::ToDayString(day)}, {"steps", steps}}}).Write();
}

int64_t UnixNow() { return int64_t(DateTimeUtil::ToUnixTimestamp(DateTime::UtcNow())); }

const engine::StaticState s_state(engine::StaticState::OfProcess, &DesktopPhone::Reset);

}  // namespace

DesktopPhone& DesktopPhone::Current() {
    if (!GetPhone()) GetPhone().reset(new DesktopPhone);
    return *GetPhone();
}

void DesktopPhone::Reset() { GetPhone().reset(); }

DesktopPhone::DesktopPhone() {
    RegisterClipboard();
    RegisterPermissions();
    RegisterSystem();
    RegisterNotifications();
    RegisterPedometer();
    RegisterCrashReporter();
}

void DesktopPhone::RegisterClipboard() {
    NativePlugins::Register(NativeClasses::ClipboardTools, "copyTextToClipboard",
                            [](const NativeArguments& arguments) {
                                engine::Device::Current().SetClipboard(Get<std::string>(arguments, 0));
                                return NativeValue();
                            });
    NativePlugins::Register(
        NativeClasses::ClipboardTools, "getTextFromClipboard",
        [](const NativeArguments&) { return NativeValue(engine::Device::Current().GetClipboard()); });
}

void DesktopPhone::RegisterSystem() {
    const auto answer = [](const char* method, auto ask) {
        NativePlugins::Register(NativeClasses::System, method,
                                [ask](const NativeArguments&) { return NativeValue(ask()); });
    };
    answer("AdvertisingId", [] { return engine::Device::Current().facts.deviceId; });
    answer("AndroidId", [] { return engine::Device::Current().facts.deviceId; });
    answer("UptimeMillis", [] { return int64_t(engine::Device::Current().Uptime() * 1000); });
    answer("SdkLevel", [] { return int32_t(engine::Device::Current().facts.sdkLevel); });
    answer("VersionCode", [] { return engine::Device::Current().facts.appVersion; });
    NativePlugins::Register(NativeClasses::System, "Share", [this](const NativeArguments& arguments) {
        shares.push_back(
            {Get<std::string>(arguments, 0), Get<std::string>(arguments, 1), Get<std::string>(arguments, 2)});
        return NativeValue();
    });
    // No app has expansion files here.
    NativePlugins::Register(NativeClasses::ObbUtil, "isObbMounted",
                            [](const NativeArguments&) { return NativeValue(false); });
    NativePlugins::Register(NativeClasses::ObbUtil, "mountObb",
                            [](const NativeArguments&) { return NativeValue(false); });
}

// ---------------------------------------------------------------------------------------------- permissions

bool DesktopPhone::HasPermission(int32_t permission) const {
    const auto chosen = m_permissions.find(permission);
    return chosen == m_permissions.end() ? Settings::Get(SettingOf(permission)) == "granted" : chosen->second;
}

// The player answers as the setting says, at once.
void DesktopPhone::AskForPermission(int32_t permission) {
    const bool isGranted = HasPermission(permission) || Settings::Get(SettingOf(permission)) != "denied";
    m_permissions[permission] = isGranted;
    const char* result = isGranted ? NativePermissionToolsWrapper::PermissionGrantedDefines
                                   : NativePermissionToolsWrapper::PermissionDeniedDefines;
    NativePlugins::Answer("AppContext", "OnPermissionRequestCallbackInternal",
                          Json(Json::Object{{"permissionValue", permission}, {"result", result}}).Write());
}

void DesktopPhone::RegisterPermissions() {
    NativePlugins::Register(NativeClasses::PermissionTools, "hasGrantPermission",
                            [this](const NativeArguments& arguments) {
                                return NativeValue(HasPermission(Get<int32_t>(arguments, 0)));
                            });
    NativePlugins::Register(NativeClasses::PermissionTools, "showPermissionIfDenied",
                            [this](const NativeArguments& arguments) {
                                AskForPermission(Get<int32_t>(arguments, 0));
                                return NativeValue();
                            });
    NativePlugins::Register(NativeClasses::PermissionTools, "SendUserSettingPermissions",
                            [this](const NativeArguments&) {
                                openedSettings.push_back("permissions");
                                return NativeValue();
                            });
}

// -------------------------------------------------------------------------------------------- notifications

void DesktopPhone::RegisterNotifications() {
    const auto schedule = [this](const NativeArguments& arguments, int64_t repeatMillis) {
        const int64_t due = engine::Device::Current().UtcTicks() +
                            Get<int64_t>(arguments, 1) * TimeSpan::TICKS_PER_MILLISECOND;
        notifications.push_back({Get<int32_t>(arguments, 0), Get<std::string>(arguments, 2),
                                 Get<std::string>(arguments, 3), due, repeatMillis});
        return NativeValue();
    };
    NativePlugins::Register(NativeClasses::NotificationTools, "startService",
                            [](const NativeArguments&) { return NativeValue(); });
    NativePlugins::Register(NativeClasses::NotificationTools, "ScheduleNotification",
                            [schedule](const NativeArguments& arguments) { return schedule(arguments, 0); });
    NativePlugins::Register(NativeClasses::NotificationTools, "ScheduleRepeatingNotification",
                            [schedule](const NativeArguments& arguments) {
                                return schedule(arguments, Get<int64_t>(arguments, 4));
                            });
    NativePlugins::Register(NativeClasses::NotificationTools, "ClearAll", [this](const NativeArguments&) {
        notifications.clear();
        return NativeValue();
    });
}

// ---------------------------------------------------------------------------------------------------- steps

void DesktopPhone::OnKey(engine::Key key) {
    constexpr int STEPS = 100;
    if (key == engine::Key::Back) NativePlugins::Answer("AppContext", "OnAndroidBackButtonPressed", "");
    if (key == engine::Key::Walk) Walk(STEPS);
}

void DesktopPhone::Walk(int64_t steps) {
    m_walks.push_back({UnixNow(), steps});
    if (!m_reportsSteps) return;
    const DateTime today = DateTimeUtil::StartOfDay(DateTime::Now());
    const int64_t start = int64_t(DateTimeUtil::ToUnixTimestamp(today));
    NativePlugins::Answer("_Instance of Torvane.Game.PedometerManagerWrapper",
                          "OnAccelerometerPedometerStepUpdateFinished",
                          Day(today, StepsBetween(start, UnixNow() + 1)));
}

int64_t DesktopPhone::StepsBetween(int64_t startUnixSeconds, int64_t endUnixSeconds) const {
    int64_t steps = 0;
    for (const Walked& walk : m_walks)
        if (walk.unixSeconds >= startUnixSeconds && walk.unixSeconds < endUnixSeconds) steps += walk.steps;
    return steps;
}

void DesktopPhone::RegisterPedometer() {
    for (const char* method : {"startService", "stopService", "startPedometer", "stopPedometer"})
        NativePlugins::Register(NativeClasses::PedometerManager, method,
                                [](const NativeArguments&) { return NativeValue(); });
    for (const bool reports : {true, false})
        NativePlugins::Register(NativeClasses::PedometerManager,
                                reports ? "startAccelerometerStepCounter" : "stopAccelerometerStepCounter",
                                [this, reports](const NativeArguments&) {
                                    m_reportsSteps = reports;
                                    return NativeValue();
                                });
    NativePlugins::Register(
        NativeClasses::PedometerManager, "getActivitiesBetween", [this](const NativeArguments& arguments) {
            const int64_t start = Get<int64_t>(arguments, 0), end = Get<int64_t>(arguments, 1);
            const DateTime day = DateTimeUtil::UnixTimeStampToDateTime(double(start));
            NativePlugins::Answer("_Instance of Torvane.Game.PedometerManagerWrapper",
                                  "OnQueryPedometerDataFinished", Day(day, StepsBetween(start, end)));
            return NativeValue();
        });
}

// ------------------------------------------------------------------------------------------- crash reporter

std::filesystem::path DesktopPhone::CrashReportFile() {
    return engine::Device::Current().facts.cacheFolder / "crash_report.json";
}

// One report waits at a time: the newest.
void DesktopPhone::RegisterCrashReporter() {
    const auto reporter = std::make_shared<Json::Object>();
    NativePlugins::Register(NativeClasses::CrashReporterTools, "Init",
                            [this, reporter](const NativeArguments& arguments) {
                                *reporter = {{"productName", Get<std::string>(arguments, 1)},
                                             {"userID", Get<std::string>(arguments, 2)},
                                             {"userVersion", Get<std::string>(arguments, 3)}};
                                m_isCrashReportClosed = false;
                                return NativeValue();
                            });
    NativePlugins::Register(NativeClasses::CrashReporterTools, "OnEngineCrashTrigger",
                            [this, reporter](const NativeArguments& arguments) {
                                if (m_isCrashReportClosed) return NativeValue();
                                Json::Object report = *reporter;
                                report["crashTime"] = Get<std::string>(arguments, 0);
                                report["crashMessage"] = Get<std::string>(arguments, 1);
                                report["crashStackTrace"] = Get<std::string>(arguments, 2);
                                report["crashGameData"] = Get<std::string>(arguments, 3);
                                (void)engine::WriteFile(CrashReportFile(), Json(std::move(report)).Write());
                                return NativeValue();
                            });
    NativePlugins::Register(NativeClasses::CrashReporterTools, "onCrashReportClose",
                            [this](const NativeArguments& arguments) {
                                m_isCrashReportClosed = Get<int32_t>(arguments, 0) == 1;
                                return NativeValue();
                            });
    NativePlugins::Register(NativeClasses::CrashReporterTools, "GetLogFileName",
                            [](const NativeArguments&) { return NativeValue(CrashReportFile().string()); });
}

}  // namespace game
