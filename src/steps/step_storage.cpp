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

void Load(UserModel& model, UserRows& rows) {
    model.stepActivities.clear();
    for (const auto& row : rows.All<DBStepActivity>("ORDER BY date DESC LIMIT 14"))
        model.stepActivities.push_back(std::make_shared<StepActivity>(row));
    model.allStepActivities.clear();
    for (const auto& row : rows.All<DBStepActivity>("ORDER BY date"))
        model.allStepActivities.push_back(std::make_shared<StepActivity>(row));
    if (model.allStepActivities.empty())
        model.allStepActivities = {
            std::make_shared<StepActivity>(DateTimeUtil::ToDayString(DateTime::Now()))};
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
    ReadRecords(record.syncs(), model.syncs);
    if (record.apple_watch_boxies_size() > 0)
        ReadRecords(record.apple_watch_boxies(), model.appleWatchBoxies);
    if (record.has_personal_healthy_data())
        model.personal = std::make_shared<PersonalHealthyDataModel>(record.personal_healthy_data());
}

}  // namespace

const StoredFeature STORED_STEPS{
    .begin = [](UserModel& model) { model.personal = std::make_shared<PersonalHealthyDataModel>(); },
    .save = &Save,
    .load = &Load,
    .write = &Write,
    .read = &Read};

}  // namespace game
