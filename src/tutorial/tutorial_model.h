#pragma once
#include <cstdint>
#include <vector>

#include "storage/rows/settings_rows.h"

namespace Torvane::Game {
class PBTutorialModel;
}

namespace game {

// How far the player has been led through the game: which tours he has finished, and where the running one
// stands. The marks are members of the stored row.
struct TutorialModel : DBTutorialModel {
    TutorialModel() = default;
    explicit TutorialModel(const DBTutorialModel& row);
    explicit TutorialModel(const Torvane::Game::PBTutorialModel& record);

    std::vector<int32_t> ExceptionCompleteIds;            // steps that aren't shown a second time
    std::vector<int32_t> ExceptionNotNeedRunBeginingIds;  // steps to pass over when a tour goes on

    // Marks the tour that this package of steps belongs to.
    void FinishTutorial(int32_t packageID, bool isFinished = true);

    DBTutorialModel ToDBModel() const;
    Torvane::Game::PBTutorialModel ConvertToProtoBuffer() const;
};

}  // namespace game
