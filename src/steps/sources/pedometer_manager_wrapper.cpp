/*
 * Reads the phone's step counter in two ways and enters the counts into StepSources. Whole days
 * wait in a queue that one routine works through, asking for the front day and waiting until
 * OnMessage brings its answer. The accelerometer reports running totals instead, which are
 * gathered for half a second and entered when they have grown. The permission to count is asked
 * for here too, with one callback held until the player's answer is known.
 */
#include "steps/sources/pedometer_manager_wrapper.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "app/date_time_util.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "engine/base/device.h"
#include "engine/base/json.h"
#include "engine/base/static_state.h"
#include "native/native_classes.h"
#include "native/native_permission_tools_wrapper.h"
#include "native/native_plugins.h"
#include "native/native_wrappers.h"
#include "native/permissions.h"
#include "player/dialogs.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "steps/step_readings.h"
#include "steps/step_sources.h"
#include "ui/alerts/alert_tag_identifies.h"

namespace game {
namespace {

using Permission = NativePermissionToolsWrapper::PermissionDefines;

constexpr int32_t SDK_THAT_ASKS = 29;  // older phones count steps for everybody
constexpr double LOOK_AGAIN = 0.2;     // seconds
constexpr double LONGEST_WAIT = 30;    // for the steps of one day
constexpr double BEFORE_REPORT = 0.5;
constexpr double AFTER_RETURN = 1;

void Call(const char* method) { NativePlugins::Invoke(NativeClasses::PedometerManager, method); }
bool IsAndroid() { return engine::Device::Current().facts.platform == "Android"; }

struct Report {
    std::string day;
    int32_t steps = 0;
};
// The first day that the phone tells of; it never tells more.
std::optional<Report> ReadReport(const std::string& text) {
    const engine::Json json = engine::Json::Parse(text);
    if (json.Elements().empty()) return {};
    const engine::Json& first = json.Elements()[0];
    if (first["date"].Text().empty()) return {};
    // Clamped while still 64 bits wide, so that a huge count becomes INT32_MAX instead of wrapping
    // to a negative one.
    return Report{first["date"].Text(), int32_t(std::clamp<int64_t>(first["steps"].Whole(), 0, INT32_MAX))};
}

// Ties the queue to the session, so that days asked for in one aren't carried into the next.
const engine::StaticState s_queries(engine::StaticState::OfSession, [] {
    if (PedometerManagerWrapper::HasInstance()) PedometerManagerWrapper::Instance()->Clear();
});

void Enter(const std::string& day, int32_t steps, DateTime askedAt) {
    // An answer can arrive when no player is loaded; it is dropped then, as there is nobody to
    // enter it for.
    if (AppState::CurrentUserContext())
        player<StepSources>().HandleQueryPedometerSuccess(day, steps, askedAt);
}

// The phone's steps that the day holds already.
int32_t GetCounted(const std::string& day) {
    const StepActivity* const known =
        AppState::CurrentUserContext() ? player<StepDays>().GetStepActivityOfDate(day) : nullptr;
    return known ? player<StepReadings>().CountOfSource(*known) : 0;
}

}  // namespace

void PedometerManagerWrapper::InitThings() {
    const auto listen = [](MessageType type, const MessageEvent& listener) {
        MessageCenter::RemoveListener(type, listener);  // a relaunch never registers it twice
        MessageCenter::AddListener(type, listener);
    };
    listen(MessageType::Model_Permission_Granted,
           MessageEvent::To<&PedometerManagerWrapper::OnPermissionGranted>(this));
    listen(MessageType::Model_Permission_Denied,
           MessageEvent::To<&PedometerManagerWrapper::OnPermissionDenied>(this));
}

void PedometerManagerWrapper::StartService() {
    if (IsAndroid()) Call("startService");
}
void PedometerManagerWrapper::StopService() {
    if (IsAndroid()) Call("stopService");
}
void PedometerManagerWrapper::StartPedometer() {
    if (!IsAndroid()) return;
    m_lastMaxSteps = 0;
    Call("startPedometer");
}
void PedometerManagerWrapper::StopPedometer() {
    if (IsAndroid()) Call("stopPedometer");
}
void PedometerManagerWrapper::StartAccelerometerPedometer() {
    // Without a day, the next report counts as the first one, and its zero is worked out anew from
    // what the day holds by then.
    Instance()->m_accelerometerDay.clear();
    Call("startAccelerometerStepCounter");
}
void PedometerManagerWrapper::StopAccelerometerPedometer() { Call("stopAccelerometerStepCounter"); }

void PedometerManagerWrapper::OnMessage(std::string_view method, const std::string& text) {
    if (method == "OnQueryPedometerDataFinished") OnQueryPedometerDataFinished(text);
    if (method == "OnAccelerometerPedometerStepUpdateFinished")
        OnAccelerometerPedometerStepUpdateFinished(text);
    if (method == "OnPedometerDataUpdateFinished") OnPedometerDataUpdateFinished();
}

// This message carries no count that is used: it only prompts a new synchronisation with the
// phone.
void PedometerManagerWrapper::OnPedometerDataUpdateFinished() {
    if (!AppState::CurrentUserContext()) return;
    StepSources& sources = player<StepSources>();
    if (sources.CanSyncSteps()) sources.SyncSteps(SyncOption::Phone, true);
}

// ---------------------------------------------------------------------------------------------- whole days

void PedometerManagerWrapper::SyncSteps(const std::vector<std::string>& days,
                                        int64_t theEarliestTimeCanSync) {
    // One limit holds for the whole queue, so days still waiting from an earlier call are asked
    // for with the new one as well.
    m_earliestTime = theEarliestTimeCanSync;
    for (const std::string& day : days) {
        // Only a day not yet asked for counts as a duplicate. One whose answer is under way may be
        // queued again, which also brings the steps walked since that question.
        const bool isWaiting = std::ranges::any_of(m_queries, [&](const QueryEntity& query) {
            return query.dayString == day && query.status == QueryStatus::NotQuery;
        });
        if (!day.empty() && !isWaiting) m_queries.push_back({day});
    }
    // A routine already running finds the new days by itself, because it looks at the queue afresh
    // on each turn.
    if (!m_queries.empty() && !m_queryRun.IsRunning()) m_queryRun = Run(QueryDays());
}

// One day at a time. A phone that doesn't answer at all is left alone until the next synchronisation.
engine::Routine PedometerManagerWrapper::QueryDays() {
    co_await engine::NextFrame();  // whatever an answer leads to finds this run known
    // The waiting time starts again with each question. After about 150 looks of 0.2 seconds
    // without an answer the loop ends, and Clear drops the days behind the silent one too. The
    // queue may also be emptied during a wait, so it is checked before front() is used again.
    for (double waited = 0; !m_queries.empty() && waited < LONGEST_WAIT;) {
        if (m_queries.front().status == QueryStatus::NotQuery) {
            waited = 0;
            Ask(m_queries.front());  // the answer may come at once, and change the queue
        } else if (m_queries.front().status == QueryStatus::Querying) {
            co_await engine::RealSeconds(LOOK_AGAIN);
            waited += LOOK_AGAIN;
        } else {
            m_queries.pop_front();
        }
    }
    Clear();
}

void PedometerManagerWrapper::Ask(QueryEntity& day) const {
    const DateTime start = DateTime::ParseOrMin(day.dayString);
    // A day from 1,700,000,000 to 1,700,086,399 with an earliest time of 1,700,030,000 is asked
    // for from the latter on. If the earliest time lies at or after the day's end, no time is
    // left: the day is done without a question, and nothing is entered for it.
    const int64_t from = std::max<int64_t>(std::llrint(DateTimeUtil::ToUnixTimestamp(start)), m_earliestTime);
    const int64_t to = std::llrint(DateTimeUtil::ToUnixTimestamp(DateTimeUtil::EndOfDay(start)));
    // The time of the question, not of the answer, is entered with the count, since the answer may
    // take a while.
    day.askedAt = DateTime::UtcNow();
    day.status = from < to ? QueryStatus::Querying : QueryStatus::Success;
    // Comes last: the status must be Querying before an immediate answer arrives, or it would be
    // ignored. That answer may also remove the entry, so it isn't touched after the call.
    if (from < to) NativePlugins::Invoke(NativeClasses::PedometerManager, "getActivitiesBetween", {from, to});
}

// A day of which the phone knows nothing doesn't keep the others from being read.
void PedometerManagerWrapper::OnQueryPedometerDataFinished(const std::string& text) {
    // An answer that comes after the queue was cleared, or after its day was settled, is ignored.
    if (m_queries.empty() || m_queries.front().status != QueryStatus::Querying) return;
    const std::optional<Report> report = ReadReport(text);
    // A report of another day leaves the front one waiting for its own. An unreadable report names
    // no day, so it is taken as the front day's failure.
    if (report && report->day != m_queries.front().dayString) return;
    // Settled before the steps are entered, because entering them may lead back here and change
    // the queue. QueryDays removes a failed day just like a successful one.
    m_queries.front().status = report ? QueryStatus::Success : QueryStatus::Fail;
    if (report) Enter(report->day, report->steps, m_queries.front().askedAt);
}

// ------------------------------------------------------------------------------------------ step by step

void PedometerManagerWrapper::OnAccelerometerPedometerStepUpdateFinished(const std::string& text) {
    const std::optional<Report> report = ReadReport(text);
    if (!report) return;
    if (report->day != m_accelerometerDay) {
        // Must run before the day and the totals below are replaced, or the steps would be lost or
        // entered for the wrong day.
        ReportAccelerometer();  // what yesterday's last steps have left
        // The first report is matched to what the day already holds. With 1200 steps held and 5000
        // reported, the zero is 3800, and a later report of 5030 gives 1230. When the day changes
        // while counting, the zero is 0 and the new day's steps count in full.
        m_accelerometerZero = m_accelerometerDay.empty() ? report->steps - GetCounted(report->day) : 0;
        m_accelerometerDay = report->day;
        m_lastMaxSteps = m_newTotal = 0;
    }
    // A report lower than an earlier one of the same day doesn't take steps back.
    m_newTotal = std::max(m_newTotal, report->steps - m_accelerometerZero);
    // Reports that come while the routine waits only raise the total, so a burst of steps is
    // entered once.
    if (!m_accelerometerReport.IsRunning()) m_accelerometerReport = Run(ReportAccelerometerSoon());
}

engine::Routine PedometerManagerWrapper::ReportAccelerometerSoon() {
    co_await engine::RealSeconds(BEFORE_REPORT);
    ReportAccelerometer();
}

void PedometerManagerWrapper::ReportAccelerometer() {
    // Both the routine and a change of day come here; whichever is second finds nothing new and
    // enters nothing.
    if (m_newTotal <= m_lastMaxSteps) return;
    m_lastMaxSteps = m_newTotal;
    Enter(m_accelerometerDay, m_newTotal, DateTime::UtcNow());
}

// --------------------------------------------------------------------------------------------- permission

bool PedometerManagerWrapper::HasPermission() {
    // Below this level the permission counts as given, without asking the phone.
    return NativeHelperWrapper::GetAndroidSDKLevel() < SDK_THAT_ASKS ||
           NativePermissionToolsWrapper::HasGrantPermission(Permission::ACTIVITY_RECOGNITION);
}

void PedometerManagerWrapper::RequestPermission(PermissionCallback callback) {
    if (m_requestPermissionCallback) return;
    m_requestPermissionCallback = std::move(callback);
    Permissions::ShowActivityRecognitionPermissionDialog();
}

void PedometerManagerWrapper::AnswerPermission(bool success) {
    // Emptied before the call, so that the callback can make a new request. A second answer to the
    // same request, such as a message after the check on return, finds no callback and does
    // nothing.
    if (const auto callback = std::exchange(m_requestPermissionCallback, nullptr)) callback(success);
}

void PedometerManagerWrapper::OnPermissionGranted(Message& message) {
    if (message.Get<Permission>("permission") == Permission::ACTIVITY_RECOGNITION) AnswerPermission(true);
}

// Explains why it is needed. In the phone's settings the player can still change his mind.
void PedometerManagerWrapper::OnPermissionDenied(Message& message) {
    if (message.Get<Permission>("permission") != Permission::ACTIVITY_RECOGNITION) return;
    const auto text = [](const char* part) {
        return GetText(fmt::format("permission.activityRecognition.needByGame.{}", part));
    };
    // Only "no" answers the request. After "yes" the callback goes on waiting while the player is
    // in the settings, and OnAppPause looks at the result when he returns.
    Dialogs::Current().Ask({.title = text("title"),
                            .text = text("desc"),
                            .yes = &Permissions::OnSendSettingPermissionPage,
                            .no =
                                [self = engine::Ref(this)] {
                                    // The dialog may outlast this object, hence the check.
                                    if (self) self->AnswerPermission(false);
                                },
                            .yesText = text("yes"),
                            .noText = text("no"),
                            .tag = AlertTagIdentifies::PEDOMETER_PERMISSION_MESSAGE_BOX});
}

void PedometerManagerWrapper::OnAppPause(bool isPaused) {
    if (isPaused || !m_requestPermissionCallback) return;
    Run([this]() -> engine::Routine {
        co_await engine::RealSeconds(AFTER_RETURN);
        // Without the permission nothing is answered: the request stays open, and the next return
        // to the game checks again.
        if (HasPermission()) AnswerPermission(true);
    });
}

}  // namespace game
