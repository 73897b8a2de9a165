#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "levelmap/pve_result_view_model.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBStageConfig;
}

namespace game {

// Why a stage can't be fought now. The first reason counts.
enum class StageObstacle : int32_t {
    None,
    DifficultyLocked,
    StageLocked,
    NoBattleLeft,  // of today's
    NoStamina,
    NoHero,        // in the first team
    NoSecondTeam,  // where two are asked for
    SweepsLocked,  // there are none for him yet
    NotPassed      // a sweep needs a stage that was won before
};

// The way into a stage: with a battle, or with a sweep, which wins a passed stage again without one.
class StageBattles : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Results = std::vector<PVEResultViewModel>;

    // One after the other, each with waves of its own.
    static bool NeedsTwoTeams(const Torvane::Game::PBStageConfig& stage);
    StageObstacle CheckStageStart(int32_t stageId) const;
    // Begins the battle if nothing is against it. A full gear bag asks first. Only a victory costs something.
    StageObstacle StartStage(int32_t stageId);

    StageObstacle CheckSweep(int32_t stageId) const;
    // How many sweeps stamina and the day's battles pay for.
    int32_t CountSweeps(int32_t stageId) const;
    // Sweeps it once, or as often as he can pay. The callback gets what each of them has brought, and isn't
    // called when the server refuses.
    StageObstacle SweepStage(int32_t stageId, bool all, std::function<void(const Results&)> callback);

  private:
    StageObstacle CheckPayment(int32_t stageId) const;
    void AskServerForSweeps(int32_t stageId, bool all, std::function<void(const Results&)> callback);
    Results Sweep(int32_t stageId, int32_t times);
};

}  // namespace game
