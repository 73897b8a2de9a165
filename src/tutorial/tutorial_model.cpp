#include "tutorial/tutorial_model.h"

#include <algorithm>
#include <array>

#include "app/json_lists.h"
#include "proto/tutorial_records.pb.h"
#include "storage/record_copy.h"

namespace game {
namespace {

using Torvane::Game::PBTutorialModel;

const RecordCopy<DBTutorialModel, PBTutorialModel> TUTORIAL_RECORD({{"Id", ""}});

// The tours by the hundreds of their packages: the first two share the base tutorial.
constexpr std::array<bool DBTutorialModel::*, 10> TOURS = {
    &DBTutorialModel::TutorialFinished,        &DBTutorialModel::TutorialFinished,
    &DBTutorialModel::TutorialPart2Finished,   &DBTutorialModel::TutorialTournamentFinished,
    &DBTutorialModel::TutorialTalentFinished,  &DBTutorialModel::TutorialShopFinished,
    &DBTutorialModel::TutorialMiningFinished,  &DBTutorialModel::TutorialLootFinished,
    &DBTutorialModel::TutorialNewBirdFinished, &DBTutorialModel::TutorialChangeTeamFinished};

}  // namespace

TutorialModel::TutorialModel(const DBTutorialModel& row)
    : DBTutorialModel(row),
      ExceptionCompleteIds(ReadJsonIds(row.ExceptionCompleteIds)),
      ExceptionNotNeedRunBeginingIds(ReadJsonIds(row.ExceptionNotNeedRunBeginingIds)) {}

TutorialModel::TutorialModel(const PBTutorialModel& record) : TutorialModel(TUTORIAL_RECORD.ToRow(record)) {}

void TutorialModel::FinishTutorial(int32_t packageID, bool isFinished) {
    this->*TOURS[size_t(std::clamp(packageID / 100, 0, 9))] = isFinished;
}

DBTutorialModel TutorialModel::ToDBModel() const {
    DBTutorialModel row = *this;
    row.ExceptionCompleteIds = WriteJsonIds(ExceptionCompleteIds);
    row.ExceptionNotNeedRunBeginingIds = WriteJsonIds(ExceptionNotNeedRunBeginingIds);
    return row;
}

PBTutorialModel TutorialModel::ConvertToProtoBuffer() const { return TUTORIAL_RECORD.ToRecord(ToDBModel()); }

}  // namespace game
