#pragma once
#include <array>
#include <cstdint>

#include "app/ordered_map.h"
#include "storage/rows/stage_rows.h"

namespace Torvane::Game {
class PBCurrencyCollectionExtendModel;
class PBCurrencyGeneratorModel;
class PBDifficultyModel;
class PBStageGroupModel;
class PBStageModel;
}  // namespace Torvane::Game

namespace game {

// A stage that the player has won, with the stars that he has earned there.
struct StageModel {
    int32_t stageId = 0;
    int32_t starCount = 0;
    int32_t sweepCount = 0;            // battles left today
    std::array<int32_t, 3> starIds{};  // the quests that earned the stars, each in its place; 0 for none

    StageModel() = default;
    explicit StageModel(const DBStageModel& row);
    explicit StageModel(const Torvane::Game::PBStageModel& record);
    DBStageModel ToDBModel() const;
    Torvane::Game::PBStageModel ConvertToProtoBuffer() const;

    // Adds newly earned stars. One that was earned before is never lost.
    void MergeStarIDs(const std::array<int32_t, 3>& earned);
};

// Where the player stands within a difficulty.
struct DifficultyModel : DBDifficultyModel {
    DifficultyModel() = default;
    explicit DifficultyModel(const DBDifficultyModel& row) : DBDifficultyModel(row) {}
    explicit DifficultyModel(const Torvane::Game::PBDifficultyModel& record);
    const DBDifficultyModel& ToDBModel() const { return *this; }
    Torvane::Game::PBDifficultyModel ConvertToProtoBuffer() const;
};

// What a won land gathers of one currency while the player is away.
struct CurrencyGeneratorModel : DBCurrencyGeneratorModel {
    CurrencyGeneratorModel() = default;
    CurrencyGeneratorModel(int32_t stageGroupId, int32_t currencyId);
    explicit CurrencyGeneratorModel(const DBCurrencyGeneratorModel& row) : DBCurrencyGeneratorModel(row) {}
    explicit CurrencyGeneratorModel(const Torvane::Game::PBCurrencyGeneratorModel& record);
    const DBCurrencyGeneratorModel& ToDBModel() const { return *this; }
    Torvane::Game::PBCurrencyGeneratorModel ConvertToProtoBuffer() const;
};

// A land, for the sake of its generators.
struct StageGroupModel {
    int32_t stageGroupId = 0;
    OrderedMap<int32_t, CurrencyGeneratorModel> currencyGeneratorModels;  // by currency

    explicit StageGroupModel(int32_t stageGroupId) : stageGroupId(stageGroupId) {}
    explicit StageGroupModel(const Torvane::Game::PBStageGroupModel& record);
    Torvane::Game::PBStageGroupModel ConvertToProtoBuffer() const;
};

// How often the player has extended what all lands can store of a currency.
struct CurrencyCollectionExtendModel : DBCurrencyCollectionExtendModel {
    explicit CurrencyCollectionExtendModel(const DBCurrencyCollectionExtendModel& row)
        : DBCurrencyCollectionExtendModel(row) {}
    explicit CurrencyCollectionExtendModel(const Torvane::Game::PBCurrencyCollectionExtendModel& record);
    const DBCurrencyCollectionExtendModel& ToDBModel() const { return *this; }
    Torvane::Game::PBCurrencyCollectionExtendModel ConvertToProtoBuffer() const;
};

}  // namespace game
