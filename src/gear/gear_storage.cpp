#include "gear/gear_storage.h"

#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/gear_stats.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/gear_records.pb.h"
#include "proto/user_record.pb.h"
#include "storage/rows/gear_rows.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;

void SortOut(UserModel& model) {
    SetUnknownApart(model.OwnedGears, model.UnknownGears);
    std::ranges::stable_sort(model.OwnedGears, &GearController::GearAutoDressComparer);
}

void Save(const UserModel& model) {
    SaveRows(model, model.OwnedGears);
    SaveRows(model, model.UnknownGears);
    SaveGearStatsRows(model);
}

void Load(UserModel& model, UserRows& rows) {
    LoadList<DBGearModel>(model.OwnedGears, rows);
    LoadList<DBGearStatsModel>(model.GearStatsList, rows);
    SortOut(model);
}

void Write(const UserModel& model, PBUserModel& record) {
    WriteRecords(model.OwnedGears, record.mutable_gears());
    WriteRecords(model.UnknownGears, record.mutable_gears());
}

// The server keeps the latest pieces apart from the backup.
void Read(const PBUserModel& record, UserModel& model) {
    ReadRecords(record.gears(), model.OwnedGears);
    SortOut(model);
}

}  // namespace

void SaveGearStatsRows(const UserModel& model) {
    std::vector<DBGearStatsModel> rows;
    for (const auto& latest : model.GearStatsList) rows.push_back(latest->ToDBModel());
    ReplaceRows(model, rows);
}

const StoredFeature STORED_GEAR{.save = &Save, .load = &Load, .write = &Write, .read = &Read};

}  // namespace game
