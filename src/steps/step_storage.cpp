#include "steps/step_storage.h"

#include <algorithm>

#include "app/date_time_util.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/user_record.pb.h"
#include "steps/personal_healthy_data_model.h"
#include "steps/step_models.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;

void Save(const UserModel& model) {
    SaveRows(model, model.stepActivities);
    SaveRows(model, model.syncs);
    SaveRows(model, model.appleWatchBoxies);
    SaveRow(model, *model.personal);
}

// There is always a day to show.
void BeginHistory(UserModel& model) {
    if (model.allStepActivities.empty())
        model.allStepActivities = {
            std::make_shared<StepActivity>(DateTimeUtil::ToDayString(DateTime::Now()))};
}

void Load(UserModel& model, UserRows& rows) {
    model.stepActivities.clear();
    for (const auto& row : rows.All<DBStepActivity>("ORDER BY date DESC LIMIT 14"))
        model.stepActivities.push_back(std::make_shared<StepActivity>(row));
    model.allStepActivities.clear();
    for (const auto& row : rows.All<DBStepActivity>("ORDER BY date"))
        model.allStepActivities.push_back(std::make_shared<StepActivity>(row));
    BeginHistory(model);
    LoadList<DBSyncModel>(model.syncs, rows);
    LoadList<DBAppleWatchBoxModel>(model.appleWatchBoxies, rows);
    if (const auto row = rows.First<DBPersonalHealthyDataModel>())
        model.personal = std::make_shared<PersonalHealthyDataModel>(*row);
}

void Write(const UserModel& model, PBUserModel& record) {
    WriteRecords(model.stepActivities, record.mutable_step_activities());
    WriteRecords(model.syncs, record.mutable_syncs());
    WriteRecords(model.appleWatchBoxies, record.mutable_apple_watch_boxies());
    *record.mutable_personal_healthy_data() = model.personal->ConvertToProtoBuffer();
}

void Read(const PBUserModel& record, UserModel& model) {
    ReadRecords(record.step_activities(), model.stepActivities);
    ReadRecords(record.step_activities(), model.allStepActivities);
    std::ranges::sort(model.allStepActivities, {}, [](const auto& day) { return day->date; });
    BeginHistory(model);
    ReadRecords(record.syncs(), model.syncs);
    if (record.apple_watch_boxies_size() > 0)
        ReadRecords(record.apple_watch_boxies(), model.appleWatchBoxies);
    if (record.has_personal_healthy_data())
        model.personal = std::make_shared<PersonalHealthyDataModel>(record.personal_healthy_data());
}

}  // namespace

std::vector<DBStepActivity> KeepEarlierStepDays(UserModel& backup) {
    UserModel::List<StepActivity>& history = backup.allStepActivities;
    std::vector<DBStepActivity> earlier = UserRows(backup.Id).All<DBStepActivity>("ORDER BY date");
    std::erase_if(earlier, [&](const DBStepActivity& day) {
        return backup.stepActivities.empty() || day.date >= history.front()->date;
    });
    for (size_t i = 0; i < earlier.size(); ++i)
        history.insert(history.begin() + ptrdiff_t(i), std::make_shared<StepActivity>(earlier[i]));
    return earlier;
}

const StoredFeature STORED_STEPS{
    .begin = [](UserModel& model) { model.personal = std::make_shared<PersonalHealthyDataModel>(); },
    .save = &Save,
    .load = &Load,
    .write = &Write,
    .read = &Read};

}  // namespace game
