#include "levelmap/stage_models.h"

#include <algorithm>

#include "proto/levelmap_records.pb.h"
#include "storage/record_copy.h"

namespace game {
namespace {

using namespace Torvane::Game;

const RecordCopy<DBDifficultyModel, PBDifficultyModel> DIFFICULTY_RECORD({{"lastSelectedGroupId",
                                                                           "last_selected_groud_id"}});
const RecordCopy<DBCurrencyGeneratorModel, PBCurrencyGeneratorModel> GENERATOR_RECORD(
    {{"id", "generator_id"}, {"stageGroupId", "stage_groud_id"}});
const RecordCopy<DBCurrencyCollectionExtendModel, PBCurrencyCollectionExtendModel> EXTENSION_RECORD;

// All stars are summed up, and a save may come from a phone that went wrong.
int32_t ReadStars(int32_t count) { return std::clamp(count, 0, int32_t(StageModel().starIds.size())); }

}  // namespace

StageModel::StageModel(const DBStageModel& row)
    : stageId(row.stageId),
      starCount(ReadStars(row.starCount)),
      sweepCount(row.sweepCount),
      starIds{row.starId1, row.starId2, row.starId3} {}

StageModel::StageModel(const PBStageModel& record)
    : stageId(record.stage_id()),
      starCount(ReadStars(record.star_count())),
      sweepCount(record.sweep_count()) {
    const int count = std::min(record.star_ids_size(), int(starIds.size()));
    std::copy_n(record.star_ids().begin(), count, starIds.begin());
}

DBStageModel StageModel::ToDBModel() const {
    return {stageId, starCount, sweepCount, starIds[0], starIds[1], starIds[2]};
}

PBStageModel StageModel::ConvertToProtoBuffer() const {
    PBStageModel record;
    record.set_stage_id(stageId);
    record.set_star_count(starCount);
    record.set_sweep_count(sweepCount);
    record.mutable_star_ids()->Assign(starIds.begin(), starIds.end());
    return record;
}

void StageModel::MergeStarIDs(const std::array<int32_t, 3>& earned) {
    for (size_t place = 0; place < starIds.size(); ++place)
        if (earned[place] > 0 && starIds[place] == 0) starIds[place] = earned[place];
    starCount = int32_t(std::ranges::count_if(starIds, [](int32_t id) { return id > 0; }));
}

DifficultyModel::DifficultyModel(const PBDifficultyModel& record)
    : DifficultyModel(DIFFICULTY_RECORD.ToRow(record)) {}
PBDifficultyModel DifficultyModel::ConvertToProtoBuffer() const { return DIFFICULTY_RECORD.ToRecord(*this); }

CurrencyGeneratorModel::CurrencyGeneratorModel(int32_t stageGroupId, int32_t currencyId)
    : CurrencyGeneratorModel(DBCurrencyGeneratorModel{
          std::to_string(stageGroupId) + "_" + std::to_string(currencyId), stageGroupId, currencyId, 0}) {}
CurrencyGeneratorModel::CurrencyGeneratorModel(const PBCurrencyGeneratorModel& record)
    : CurrencyGeneratorModel(GENERATOR_RECORD.ToRow(record)) {}
PBCurrencyGeneratorModel CurrencyGeneratorModel::ConvertToProtoBuffer() const {
    return GENERATOR_RECORD.ToRecord(*this);
}

StageGroupModel::StageGroupModel(const PBStageGroupModel& record) : stageGroupId(record.stage_group_id()) {
    for (const auto& entry : record.currency_generator_models())
        currencyGeneratorModels[entry.key()] = CurrencyGeneratorModel(entry.value());
}

PBStageGroupModel StageGroupModel::ConvertToProtoBuffer() const {
    PBStageGroupModel record;
    record.set_stage_group_id(stageGroupId);
    for (const auto& [currency, generator] : currencyGeneratorModels) {
        auto* entry = record.add_currency_generator_models();
        entry->set_key(currency);
        *entry->mutable_value() = generator.ConvertToProtoBuffer();
    }
    return record;
}

CurrencyCollectionExtendModel::CurrencyCollectionExtendModel(const PBCurrencyCollectionExtendModel& record)
    : CurrencyCollectionExtendModel(EXTENSION_RECORD.ToRow(record)) {}
PBCurrencyCollectionExtendModel CurrencyCollectionExtendModel::ConvertToProtoBuffer() const {
    return EXTENSION_RECORD.ToRecord(*this);
}

}  // namespace game
