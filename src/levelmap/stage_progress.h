#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "player/user_context.h"

namespace Torvane::Game {
class PBStageConfig;
}

namespace game {

struct DifficultyModel;
struct StageModel;

// How far the player has come through the world. A stage's id says where it lies: 20305 is the fifth stage of
// the third land, in the second difficulty.
class StageProgress : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // --- stages
    // Nothing for a stage that he hasn't won yet.
    StageModel* GetStageModel(int32_t stageId) const;
    bool IsStagePassed(int32_t stageId) const { return GetStageModel(stageId) != nullptr; }
    // Whether its turn has come. The difficulty may still be locked.
    bool IsMapStageOpen(int32_t stageId) const;
    static bool IsLastStageInGroup(int32_t stageId);
    // Today's. A stage that he hasn't won yet has all of them.
    int32_t GetBattlesLeft(int32_t stageId) const;
    // 0 for a stage that isn't there.
    static int32_t GetDifficultyOf(int32_t stageId);

    // Records a victory, with the stars it has earned, and opens what comes next. No star that was earned
    // before is lost.
    void SetPassStage(int32_t stageId, int32_t starCount, const std::array<int32_t, 3>& starIDs);
    // Takes the stamina of a battle, and one of the day's battles.
    void PayStageBattle(int32_t stageId);

    // --- difficulties
    // Where he stands there; at its first stage, if he has never been there.
    DifficultyModel& GetDifficultyModel(int32_t difficulty);
    // The first stage there that he hasn't won; the last one when he has won them all.
    int32_t GetNextStage(int32_t difficulty);
    static std::string GetStageDifficultName(int32_t difficulty);
    // A text that asks for a victory, with the stage's difficulty and number in it.
    static std::string AskForStage(const char* textKey, int32_t stageId);
    // The stars of all passed stages of a difficulty.
    int32_t GetTotalStars(int32_t difficulty) const;
    bool CheckStageStarEnough(int32_t stars, int32_t difficulty) const {
        return GetTotalStars(difficulty) >= stars;
    }

    // On a new local day, renews the battles of each stage and what else counts by day.
    void CheckThenResetSweepCount();

  private:
    using StageConfig = Torvane::Game::PBStageConfig;
    StageModel& GetOrAddStageModel(const StageConfig& stage);
    void MoveOn(const StageConfig& stage);
    void UnlockNextDifficulty(const StageConfig& stage);
};

}  // namespace game
