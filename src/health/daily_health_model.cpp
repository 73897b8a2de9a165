#include "health/daily_health_model.h"

#include <algorithm>

#include "app/app_clock.h"
#include "app/base64.h"
#include "app/date_time_util.h"
#include "net/parse.h"
#include "proto/health_config.pb.h"
#include "proto/health_records.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/record_copy.h"

namespace game {
namespace {

using namespace Torvane::Game;

constexpr int KEPT_DAYS = 4;
constexpr int FILLED_DAYS = 3;  // so many days on which the game wasn't opened can be made up for
constexpr double DEFAULT_START = 9, DEFAULT_END = 10;

const RecordCopy<DBDailyHealthModel, PBDailyHealthModel> HABIT_RECORD({
    {"todayRewardModelProtoString", "today_reward_models"},
    {"lastRewardModelProtoString", "last_day_reward_models"},
    {"lastColdDownCheckTime", "cold_down_check_time"},
});

DateTime LocalNow() { return AppClock::UtcNow().ToLocalTime(); }
DateTime ReadTime(const std::string& text) { return DateTime::ParseOrMin(text).WithKind(DateTimeKind::Utc); }

HealthDay ReadDay(const PBDailyHealthRecordModel& record) {
    HealthDay day{record.record_day(), record.history_tires(), {}};
    for (const auto& reward : record.rewards())
        day.rewards.push_back(
            {reward.tires_index(), HealthAward(reward.reward_type()), reward.collect_compelte()});
    return day;
}

void WriteDay(const HealthDay& day, PBDailyHealthRecordModel& record) {
    record.set_record_day(day.recordDay);
    record.set_history_tires(day.historyTires);
    for (const HealthReward& reward : day.rewards) {
        auto* written = record.add_rewards();
        written->set_tires_index(reward.tiresIndex);
        written->set_reward_type(int32_t(reward.rewardType));
        written->set_collect_compelte(reward.collectCompelte);
    }
}

// What can't be read counts as empty: the next day begins anew.
template <class Record>
Record ReadRecord(const std::string& text) {
    Record record;
    const auto bytes = FromBase64(text);
    if (!bytes || !Parse(*bytes, record)) return {};
    return record;
}

}  // namespace

HealthReward* HealthDay::Find(int32_t tries, HealthAward type) {
    const auto found = std::ranges::find_if(rewards, [&](const HealthReward& reward) {
        return reward.tiresIndex == tries && reward.rewardType == type;
    });
    return found == rewards.end() ? nullptr : &*found;
}

// -------------------------------------------------------------------------------------------------- keeping

DailyHealthModel::DailyHealthModel(int32_t id)
    : DBDailyHealthModel{.configId = id, .startHourInDay = DEFAULT_START, .endHourInDay = DEFAULT_END},
      asyncTime(AppClock::UtcNow()),
      lastColdDownCheckTime(asyncTime) {
    TakeFixedHours();
    today = MakeDay(LocalNow());
    newFlag = IsFinishState();
}

DailyHealthModel::DailyHealthModel(const DBDailyHealthModel& row)
    : DBDailyHealthModel(row),
      today(ReadDay(ReadRecord<PBDailyHealthRecordModel>(row.todayRewardModelProtoString))),
      asyncTime(ReadTime(row.asyncTime)),
      lastColdDownCheckTime(ReadTime(row.lastColdDownCheckTime)),
      lastConfigTime(ReadTime(row.lastConfigTime)) {
    const auto days = ReadRecord<PBDailyHealthLastRecordModels>(row.lastRewardModelProtoString);
    for (const auto& day : days.record_models()) earlierDays.push_back(ReadDay(day));
    if (!IsConfigable()) TakeFixedHours();  // the table may have changed
    ResetQuestState();
}

DailyHealthModel::DailyHealthModel(const PBDailyHealthModel& record)
    : DailyHealthModel(HABIT_RECORD.ToRow(record)) {}

DBDailyHealthModel DailyHealthModel::ToDBModel() const {
    DBDailyHealthModel row = *this;
    PBDailyHealthRecordModel current;
    WriteDay(today, current);
    row.todayRewardModelProtoString = ToBase64(current.SerializeAsString());
    PBDailyHealthLastRecordModels days;
    for (const HealthDay& day : earlierDays) WriteDay(day, *days.add_record_models());
    row.lastRewardModelProtoString = ToBase64(days.SerializeAsString());
    row.asyncTime = AppClock::FormatDateTimeToString(asyncTime);
    row.lastColdDownCheckTime = AppClock::FormatDateTimeToString(lastColdDownCheckTime);
    row.lastConfigTime = AppClock::FormatDateTimeToString(lastConfigTime);
    return row;
}

PBDailyHealthModel DailyHealthModel::ConvertToProtoBuffer() const {
    PBDailyHealthModel record = HABIT_RECORD.ToRecord(ToDBModel());
    record.mutable_last_day_reward_models();  // a list of no days is in the record too
    return record;
}

// ---------------------------------------------------------------------------------------------------- rules

const PBHealthAwardConfig* DailyHealthModel::config() const {
    return GetConfig<PBHealthAwardConfig>(configId);
}

int32_t DailyHealthModel::GetTriesLimit() const { return config() ? config()->trieslimit() : 0; }
bool DailyHealthModel::IsTriesMax() const { return today.historyTires >= GetTriesLimit(); }
bool DailyHealthModel::IsConfigable() const { return config() && config()->diycondition() == 1; }
bool DailyHealthModel::HasHours() const { return config() && Column(config()->timelimit()).Get(0) > 0; }

void DailyHealthModel::TakeFixedHours() {
    if (!config() || config()->timelimit_size() < 2) return;
    startHourInDay = Column(config()->timelimit()).Get(0);
    endHourInDay = Column(config()->timelimit()).Get(1);
}

// An end after midnight is only reached by those who stay up: the day ends before it.
bool DailyHealthModel::BetweenStartEndTime(double startHour, double endHour) const {
    const DateTime now = LocalNow();
    return now > now.Date().AddHours(startHour) && now < now.Date().AddHours(endHour);
}

bool DailyHealthModel::IsFinishState() const {
    if (IsInColddownTime() || IsTriesMax()) return false;
    return !HasHours() || BetweenStartEndTime(startHourInDay, endHourInDay);
}

bool DailyHealthModel::IsNotStartState() const {
    return !IsTriesMax() && HasHours() && LocalNow() < LocalNow().Date().AddHours(startHourInDay);
}

bool DailyHealthModel::CheckSaveConfigState() const {
    if (!IsConfigable()) return false;
    return configId != SLEEP || (AppClock::UtcNow() - lastConfigTime).TotalDays() >= DAYS_BETWEEN_CHOICES;
}

std::vector<HealthReward> DailyHealthModel::GetTiresModels(int32_t tries) const {
    if (IsTriesMax()) tries = GetTriesLimit() - 1;
    std::vector<HealthReward> found;
    std::ranges::copy_if(today.rewards, std::back_inserter(found),
                         [&](const HealthReward& reward) { return reward.tiresIndex == tries; });
    return found;
}

// ----------------------------------------------------------------------------------------------------- days

HealthDay DailyHealthModel::MakeDay(DateTime day) const {
    HealthDay made{DateTimeUtil::ToDayString(day), 0, {}};
    if (!config()) return made;
    for (int32_t tries = 0; tries < GetTriesLimit(); ++tries)
        for (const auto& type : Column(config()->healthawardtype()))
            made.rewards.push_back({tries, HealthAward(type.value()), false});
    return made;
}

HealthDay* DailyHealthModel::FindDay(const std::string& day) {
    if (today.recordDay == day) return &today;
    const auto found = std::ranges::find(earlierDays, day, &HealthDay::recordDay);
    return found == earlierDays.end() ? nullptr : &*found;
}

// The days themselves are compared, not the moments: after a flight west the same day comes once more.
void DailyHealthModel::ResetQuestState() {
    const DateTime now = LocalNow().Date();
    const DateTime last = DateTime::ParseOrMin(today.recordDay);
    const bool wasClockWrong = last > now.AddDays(1);
    if (now <= last && !wasClockWrong) return;

    if (!today.recordDay.empty() && !wasClockWrong)
        earlierDays.push_back({today.recordDay, 0, today.rewards});
    std::erase_if(earlierDays, [&](const HealthDay& day) {
        return (now - DateTime::ParseOrMin(day.recordDay)).TotalDays() > KEPT_DAYS;
    });
    const int missed = int(std::min((now - last).TotalDays(), double(FILLED_DAYS)));
    for (int ago = 1; ago <= missed; ++ago) {
        const DateTime day = now.AddDays(-ago);
        if (!FindDay(DateTimeUtil::ToDayString(day))) earlierDays.push_back(MakeDay(day));
    }
    today = MakeDay(now);
    asyncTime = AppClock::UtcNow();
    hasNewRecord = true;
}

}  // namespace game
