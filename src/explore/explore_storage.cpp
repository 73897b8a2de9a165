/*
 * Hooks the player's journeys into the storing of a player, in two forms: Save and Load handle
 * them as rows, Write and Read as records inside PBUserModel. Both forms work on the same list,
 * and other code reaches these functions through STORED_EXPLORE alone.
 */
#include "explore/explore_task_model.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/explore_records.pb.h"
#include "proto/user_record.pb.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;

void Save(const UserModel& model) { SaveRows(model, model.ExploreTaskModels); }

void Load(UserModel& model, UserRows& rows) { LoadList<DBExploreTaskModel>(model.ExploreTaskModels, rows); }

void Write(const UserModel& model, PBUserModel& record) {
    WriteRecords(model.ExploreTaskModels, record.mutable_explore_task_models());
}

void Read(const PBUserModel& record, UserModel& model) {
    ReadRecords(record.explore_task_models(), model.ExploreTaskModels);
}

}  // namespace

const StoredFeature STORED_EXPLORE{.save = &Save, .load = &Load, .write = &Write, .read = &Read};

}  // namespace game
