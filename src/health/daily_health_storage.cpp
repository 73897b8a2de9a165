#include "health/daily_health_model.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/user_record.pb.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;

void Save(const UserModel& model) { SaveRows(model, model.dailyHealthQuestList); }
void Load(UserModel& model, UserRows& rows) {
    LoadList<DBDailyHealthModel>(model.dailyHealthQuestList, rows);
}
void Write(const UserModel& model, PBUserModel& record) {
    WriteRecords(model.dailyHealthQuestList, record.mutable_daily_health_models());
}
void Read(const PBUserModel& record, UserModel& model) {
    ReadRecords(record.daily_health_models(), model.dailyHealthQuestList);
}

}  // namespace

const StoredFeature STORED_DAILY_HEALTH{.save = &Save, .load = &Load, .write = &Write, .read = &Read};

}  // namespace game
