/*
 * Connects talents and open groups with their two stored forms: Save and Load use database rows,
 * Write and Read a protobuf record. Groups are kept by tier, and both ways of reading clear that
 * map first, so that no tier of an earlier state remains.
 */
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/user_record.pb.h"
#include "talents/talent_models.h"
#include "talents/talents.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;

void Save(const UserModel& model) { Talents::SaveTechs(model); }

void Load(UserModel& model, UserRows& rows) {
    LoadList<DBTechModel>(model.techs, rows);
    model.currentTechGroup.clear();
    // Rows of finished groups are passed over, and if a tier has several current ones, the first
    // wins.
    for (const DBTechGroupModel& row : rows.All<DBTechGroupModel>())
        if (row.isCurrent && !model.currentTechGroup.Find(row.level))
            model.currentTechGroup[row.level] = std::make_shared<TechGroupModel>(row);
}

void Write(const UserModel& model, PBUserModel& record) {
    WriteRecords(model.techs, record.mutable_techs());
    // The tier goes out as the key, from which Read restores the map.
    for (const auto& [tier, group] : model.currentTechGroup) {
        auto* entry = record.add_current_tech_group();
        entry->set_key(tier);
        *entry->mutable_value() = group->ConvertToProtoBuffer();
    }
}

void Read(const PBUserModel& record, UserModel& model) {
    ReadRecords(record.techs(), model.techs);
    model.currentTechGroup.clear();
    for (const auto& entry : record.current_tech_group())
        model.currentTechGroup[entry.key()] = std::make_shared<TechGroupModel>(entry.value());
}

}  // namespace

const StoredFeature STORED_TALENTS{.save = &Save, .load = &Load, .write = &Write, .read = &Read};

}  // namespace game
