#include "darkrush/dark_rush_model.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/darkrush_records.pb.h"
#include "proto/user_record.pb.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;

void Save(const UserModel& model) {
    SaveRows(model, model.darkRushModels);
    std::vector<DBDarkRushHeroFormationModel> places;
    for (const auto& [id, stage] : model.darkRushModels)
        for (const auto& group : stage->groupList)
            places.insert(places.end(), group.formationModels.begin(), group.formationModels.end());
    (void)DBController::UpdateOrInsertAll(model.Id, places);
}

void Load(UserModel& model, UserRows& rows) {
    const auto places = rows.All<DBDarkRushHeroFormationModel>();
    model.darkRushModels.clear();
    for (const auto& row : rows.All<DBDarkRushModel>())
        model.darkRushModels[row.stageID] = std::make_shared<DarkRushModel>(row, places);
}

void Write(const UserModel& model, PBUserModel& record) {
    for (const auto& [id, stage] : model.darkRushModels)
        *record.add_dark_rush_models() = stage->ConvertToProtoBuffer();
}

void Read(const PBUserModel& record, UserModel& model) {
    model.darkRushModels.clear();
    for (const auto& stage : record.dark_rush_models())
        model.darkRushModels[stage.stage_id()] = std::make_shared<DarkRushModel>(stage);
}

}  // namespace

const StoredFeature STORED_DARK_RUSH{.save = &Save, .load = &Load, .write = &Write, .read = &Read};

}  // namespace game
