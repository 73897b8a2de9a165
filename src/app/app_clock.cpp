#include "app/app_clock.h"

#include <algorithm>

#include "app/app_model.h"
#include "app/app_models.h"
#include "app/settings.h"
#include "app/texts.h"
#include "engine/base/device.h"
#include "engine/base/static_state.h"

namespace game {
namespace {

DateTime s_serverTime;
double s_uptimeAtServerTime = 0;
const engine::StaticState s_appClockState(engine::StaticState::OfProcess, s_serverTime, s_uptimeAtServerTime);

// Developers reach another day by setting their machine's clock.
bool IsTimeCheatOn() { return Settings::IsOn("app.development") && Settings::IsOn("app.timeCheat"); }

}  // namespace

DateTime AppClock::UtcNow() {
    if (s_serverTime == DateTime() || IsTimeCheatOn()) return DateTime::UtcNow();
    return s_serverTime.AddSeconds(SystemUptime() - s_uptimeAtServerTime);
}

DateTime AppClock::Today() { return UtcNow().Date(); }

int AppClock::InGameDays() {
    const AppModel* appModel = AppModels::appModel();
    const DateTime firstLogin = appModel ? appModel->serverTimeUTCWhenLoginFinished() : DateTime();
    return firstLogin == DateTime() ? 0 : std::max((UtcNow() - firstLogin).Days(), 1);
}

double AppClock::SystemUptime() { return engine::Device::Current().Uptime(); }

void AppClock::SetServerTime(DateTime utc) {
    s_serverTime = utc.WithKind(DateTimeKind::Utc);
    s_uptimeAtServerTime = SystemUptime();
}

std::string AppClock::FormatDateTimeToString(DateTime time) {
    return time.ToString("yyyy-MM-ddTHH:mm:ss.fff");
}

std::string AppClock::GetDateFriendlyString(DateTime date) {
    const DateTime today = UtcNow().ToLocalTime().Date();
    if (date.Date() == today) return GetText("today");
    if (date.Date() == today.AddDays(-1)) return GetText("yesterday");
    return date.ToShortDateString();
}

}  // namespace game
