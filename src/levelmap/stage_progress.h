#pragma once
#include <array>
#include <cstdint>

#include "player/user_context.h"

namespace game {

struct StageModel;

// How far the player has come through the world.
class StageProgress : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Nothing for a stage that he hasn't won yet.
    StageModel* GetStageModel(int32_t stageId) const;
    bool IsStagePassed(int32_t stageId) const { return GetStageModel(stageId) != nullptr; }
    bool IsLastStageInGroup(int32_t stageId) const;
    // Records a victory, with the stars it has earned. None that was earned before is lost.
    void SetPassStage(int32_t stageId, int32_t starCount, const std::array<int32_t, 3>& starIDs);
    // Takes the stamina of a battle, and one of the day's battles.
    void PayStageBattle(int32_t stageId);
    // The stars of all passed stages of a difficulty.
    int32_t GetTotalStars(int32_t difficulty) const;
    // On a new local day, renews the battles of each stage and what else counts by day.
    void CheckThenResetSweepCount();
};

}  // namespace game
