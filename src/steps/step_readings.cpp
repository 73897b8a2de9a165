#include "steps/step_readings.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "app/date_time_util.h"
#include "player/stored_rows.h"
#include "player/user_model.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "steps/step_sources.h"

namespace game {
namespace {

constexpr int64_t HOUR = 3600, DAY = 24 * HOUR;  // seconds
// A short hop moves midnight by no more than that, and hardly anybody walks then.
constexpr int64_t SHORT_HOP = 3 * HOUR;

int64_t GetBegin(const std::string& day) {
    return std::llrint(DateTimeUtil::ToUnixTimestamp(DateTime::ParseOrMin(day)));
}
int64_t GetEnd(const std::string& day) {
    return std::llrint(DateTimeUtil::ToUnixTimestamp(DateTime::ParseOrMin(day).AddDays(1)));
}

int64_t CountSeconds(DateTime local) { return std::llrint((local - DateTime(1970, 1, 1)).TotalSeconds()); }

// What the phone's clock shows at a moment, in seconds since its first of January 1970.
int64_t GetLocalTime(int64_t unixSeconds) {
    return CountSeconds(DateTimeUtil::UnixTimeStampToDateTime(double(unixSeconds)));
}

// These are asked for the steps between two moments; the others know whole days only.
bool KnowsMoments(SyncOption source) {
    return source == SyncOption::Phone || source == SyncOption::GoogleFit;
}

}  // namespace

// ------------------------------------------------------------------------------------------------- keeping

DBStepReading& StepReadings::GetLast() {
    if (std::exchange(m_isLoaded, true)) return m_last;
    UserRows rows(player().UserId());
    m_last = rows.First<DBStepReading>().value_or(DBStepReading());
    for (const DBExtraSteps& day : rows.All<DBExtraSteps>()) m_extraSteps[day.date] = day.steps;
    return m_last;
}

void StepReadings::SetExtraSteps(const StepActivity& day, int32_t steps) {
    GetLast();
    if (std::exchange(m_extraSteps[day.date], steps) != steps)
        (void)DBController::UpdateOrInsert(player().UserId(), DBExtraSteps{day.date, steps});
}

void StepReadings::SaveAll() {
    if (!m_isLoaded) return;
    std::vector<DBExtraSteps> days;
    for (const auto& [date, steps] : m_extraSteps) days.push_back({date, steps});
    (void)DBController::UpdateOrInsert(player().UserId(), m_last);
    (void)DBController::UpdateOrInsertAll(player().UserId(), days);
}

int32_t StepReadings::CountOfSource(const StepActivity& day) {
    GetLast();
    const auto extra = m_extraSteps.find(day.date);
    return day.totalSteps - (extra == m_extraSteps.end() ? 0 : extra->second);
}

std::string StepReadings::GetLastDay() {
    const DateTime now = DateTime::Now();
    const DateTime last = DateTimeUtil::UnixTimeStampToDateTime(double(GetLast().readTime));
    return DateTimeUtil::ToDayString(m_last.readTime > 0 ? std::min(last, now) : now);
}

// A login saves a backup before it reads the steps of the morning, so its own time may be too late.
DBStepReading StepReadings::MakeForBackup(const UserModel& backup) {
    const double saved =
        DateTimeUtil::ToUnixTimestamp(backup.BackupTimeServerUTC.WithKind(DateTimeKind::Utc));
    int64_t readTime = std::max<int64_t>(std::llrint(saved), 0);
    for (const auto& source : backup.syncs)
        if (source->isCurrent && source->readTime > 0) readTime = std::min(readTime, source->readTime);
    return {.readTime = readTime};
}

// ------------------------------------------------------------------------------------------------- reading

void StepReadings::CreateHistoryDays() {
    for (const std::string& day : player<StepDays>().GetHistoryDayStrings())
        player<StepDays>().GetOrCreateActivity(day);
}

int32_t StepReadings::Enter(StepActivity& day, int32_t reportedSteps, DateTime askedAt) {
    const int32_t before = day.totalSteps, extra = before - CountOfSource(day);
    day.SetTotalSteps(std::max<int64_t>(before, int64_t(extra) + reportedSteps));
    Remember(day, askedAt);
    return day.totalSteps - before;
}

void StepReadings::AddExtraSteps(StepActivity& day, int32_t steps) {
    const int32_t counted = CountOfSource(day);
    day.SetTotalSteps(int64_t(day.totalSteps) + steps);
    SetExtraSteps(day, day.totalSteps - counted);
}

// Keeps the latest moment of which a source has told.
void StepReadings::Remember(const StepActivity& day, DateTime askedAt) {
    // What was walked in that second may have been read.
    const int64_t asked = int64_t(DateTimeUtil::ToUnixTimestamp(askedAt)) + 1;
    const int64_t told = std::min(asked, GetEnd(day.date));
    const bool isKnown = told <= GetLast().readTime;
    const bool wasClockSetBack = m_last.readTime > DateTimeUtil::ToUnixTimestamp(DateTime::UtcNow()) + 1;
    if (isKnown && !wasClockSetBack) return;
    m_last.readTime = told;
    m_last.localTime = GetLocalTime(m_last.readTime);
    (void)DBController::UpdateOrInsert(player().UserId(), m_last);
    player<StepSources>().KeepReadTime(m_last.readTime);
}

// --------------------------------------------------------------------------------------- flights and phones

bool StepReadings::NoticeMove() {
    // A clock that stood ahead leaves times that haven't come. Nobody shall walk for nothing until then.
    const int64_t now = int64_t(DateTimeUtil::ToUnixTimestamp(DateTime::UtcNow()));
    if (GetLast().countFrom > now) {
        m_last.countFrom = now;
        (void)DBController::UpdateOrInsert(player().UserId(), m_last);
    }
    const DBStepReading last = m_last;
    if (last.readTime <= 0 || last.localTime == GetLocalTime(last.readTime)) return false;
    const SaveScope scope(player().UserId());
    CreateHistoryDays();
    const SyncModel* const source = player<StepSources>().GetCurrentSyncModel();
    const bool isNewPhone = last.localTime == 0;
    std::vector<int32_t> reports;
    for (const auto& day : model().stepActivities) {
        if (isNewPhone && source) day->syncOption = source->option;  // another one may not be allowed here
        reports.push_back(KnowsMoments(day->source()) ? 0 : EstimateReport(*day));
    }
    for (size_t i = 0; i < reports.size(); ++i) {
        const StepActivity& day = *model().stepActivities[i];
        SetExtraSteps(day, day.totalSteps - reports[i]);
    }
    player<StepDays>().SaveStepActivities();
    m_last.countFrom = std::min(last.readTime, now);
    m_last.localTime = GetLocalTime(last.readTime);
    (void)DBController::UpdateOrInsert(player().UserId(), m_last);
    return true;
}

// How many of the steps that were read already a source will tell again as those of this day. They belong to
// the days that overlapped it before the move; rather too many than steps that pay twice.
int32_t StepReadings::EstimateReport(const StepActivity& day) {
    const int64_t localTime = m_last.localTime > 0 ? m_last.localTime : GetLocalTime(m_last.readTime);
    const int64_t offset = localTime - m_last.readTime;
    const bool isFar = std::abs(GetLocalTime(m_last.readTime) - localTime) > SHORT_HOP;
    const int64_t begin = GetBegin(day.date), end = std::min(GetEnd(day.date), m_last.readTime);
    int32_t steps = 0;
    for (const auto& other : model().stepActivities) {
        const int64_t began = CountSeconds(DateTime::ParseOrMin(other->date)) - offset;
        const bool hasShared = std::min(end, began + DAY) > std::max(begin, began);
        if (hasShared && (isFar || other->date == day.date)) steps += CountOfSource(*other);
    }
    return steps;
}

}  // namespace game
