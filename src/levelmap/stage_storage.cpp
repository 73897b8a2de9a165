#include <algorithm>

#include "levelmap/stage_models.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/user_record.pb.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;

StageGroupModel& FindOrAddGroup(UserModel& model, int32_t stageGroupId) {
    const auto found = std::ranges::find_if(
        model.stageGroups, [&](const auto& group) { return group->stageGroupId == stageGroupId; });
    if (found != model.stageGroups.end()) return **found;
    return *model.stageGroups.emplace_back(std::make_shared<StageGroupModel>(stageGroupId));
}

void Save(const UserModel& model) {
    SaveRows(model, model.passedStages);
    SaveRows(model, model.difficultyModels);
    SaveRows(model, model.collectionExtendModels);
    std::vector<DBCurrencyGeneratorModel> generators;
    for (const auto& group : model.stageGroups)
        for (const auto& [currency, generator] : group->currencyGeneratorModels)
            generators.push_back(generator.ToDBModel());
    (void)DBController::UpdateOrInsertAll(model.Id, generators);
}

void Load(UserModel& model, UserRows& rows) {
    LoadList<DBStageModel>(model.passedStages, rows);
    std::ranges::sort(model.passedStages, {}, [](const auto& stage) { return stage->stageId; });
    for (const auto& row : rows.All<DBDifficultyModel>())
        model.difficultyModels[row.difficulty] = std::make_shared<DifficultyModel>(row);
    LoadList<DBCurrencyCollectionExtendModel>(model.collectionExtendModels, rows);
    for (const auto& row : rows.All<DBCurrencyGeneratorModel>())
        FindOrAddGroup(model, row.stageGroupId).currencyGeneratorModels[row.currencyId] =
            CurrencyGeneratorModel(row);
    std::ranges::sort(model.stageGroups, {}, [](const auto& group) { return group->stageGroupId; });
}

void Write(const UserModel& model, PBUserModel& record) {
    WriteRecords(model.passedStages, record.mutable_passed_stage());
    WriteRecords(model.stageGroups, record.mutable_stage_groups());
    WriteRecords(model.collectionExtendModels, record.mutable_currency_collection_extend_models());
    for (const auto& [difficulty, progress] : model.difficultyModels) {
        auto* entry = record.add_difficulty_models();
        entry->set_key(difficulty);
        *entry->mutable_value() = progress->ConvertToProtoBuffer();
    }
}

void Read(const PBUserModel& record, UserModel& model) {
    ReadRecords(record.passed_stage(), model.passedStages);
    ReadRecords(record.stage_groups(), model.stageGroups);
    ReadRecords(record.currency_collection_extend_models(), model.collectionExtendModels);
    model.difficultyModels.clear();
    for (const auto& entry : record.difficulty_models())
        model.difficultyModels[entry.key()] = std::make_shared<DifficultyModel>(entry.value());
}

}  // namespace

const StoredFeature STORED_STAGES{.save = &Save, .load = &Load, .write = &Write, .read = &Read};

}  // namespace game
