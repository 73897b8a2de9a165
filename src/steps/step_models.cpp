#include "steps/step_models.h"

#include <algorithm>

#include "app/app_clock.h"
#include "app/date_time_util.h"
#include "proto/steps_records.pb.h"
#include "storage/record_copy.h"

namespace game {
namespace {

using Torvane::Game::PBAppleWatchBoxModel;
using Torvane::Game::PBStepActivity;
using Torvane::Game::PBSyncModel;

const RecordCopy<DBStepActivity, PBStepActivity> STEP_RECORD;
const RecordCopy<DBSyncModel, PBSyncModel> SYNC_RECORD;
const RecordCopy<DBAppleWatchBoxModel, PBAppleWatchBoxModel> BOX_RECORD;

}  // namespace

// A backup may hold numbers that nobody has walked.
StepActivity::StepActivity(const PBStepActivity& record) : DBStepActivity(STEP_RECORD.ToRow(record)) {
    totalSteps = std::clamp(totalSteps, 0, MAX_STEPS - 1);
    usedSteps = std::max(usedSteps, 0);
}
PBStepActivity StepActivity::ConvertToProtoBuffer() const { return STEP_RECORD.ToRecord(*this); }

void StepActivity::SetTotalSteps(int64_t steps) {
    if (steps < MAX_STEPS) totalSteps = int32_t(steps);
}

void StepActivity::UseSteps(int32_t steps) {
    usedSteps = int32_t(std::min<int64_t>(int64_t(usedSteps) + steps, totalSteps));
}

std::string StepActivity::GetHealthValueString() const { return std::to_string(int64_t(healthValue)); }

std::optional<DateTime> ParseDay(std::string_view day) {
    const std::optional<DateTime> parsed = DateTime::TryParse(day);
    return parsed && DateTimeUtil::ToDayString(*parsed) == day ? parsed : std::nullopt;
}

SyncModel::SyncModel(const PBSyncModel& record) : DBSyncModel(SYNC_RECORD.ToRow(record)) {}
PBSyncModel SyncModel::ConvertToProtoBuffer() const { return SYNC_RECORD.ToRecord(*this); }

AppleWatchBoxModel::AppleWatchBoxModel(const DBAppleWatchBoxModel& row)
    : date(DateTime::ParseOrMin(row.date)), claimedCount(row.claimedCount) {}
AppleWatchBoxModel::AppleWatchBoxModel(const PBAppleWatchBoxModel& record)
    : AppleWatchBoxModel(BOX_RECORD.ToRow(record)) {}
DBAppleWatchBoxModel AppleWatchBoxModel::ToDBModel() const {
    return {AppClock::FormatDateTimeToString(date), claimedCount};
}
PBAppleWatchBoxModel AppleWatchBoxModel::ConvertToProtoBuffer() const {
    return BOX_RECORD.ToRecord(ToDBModel());
}

}  // namespace game
