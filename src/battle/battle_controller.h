#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/trackable.h"
#include "engine/scene/routine.h"

namespace Torvane::Game {
class PBActiveSkillConfig;
}

namespace game {

class BattleModel;
class Message;
enum class StepType : int32_t;

// Runs the battle on the screen, step by step on a timer, and tells whoever shows it what has happened. It
// begins when the field is ready, waits while the player chooses a target or is away, and ends the battle
// when a side has fallen. One controller serves all battles of a player; it keeps nothing of them.
class BattleController : public engine::Trackable {
  public:
    BattleController();
    BattleController(const BattleController&) = delete;
    ~BattleController();

    // The one who runs the battle on the screen, or the last that was there; nothing before the first.
    static BattleController* GetActiveBattleController();

    // Both sides take the field. The fight begins when the field is ready (Battle_FightBegin).
    void Start(std::shared_ptr<BattleModel> battle);
    // The player has read what was explained to him before the fight.
    void OnContinueBattleAfterIntroduceComplete();
    // Ends the battle, or lets the next wave in, when a side has fallen. Called every frame while the battle
    // is shown.
    void Update();
    // The player gives up.
    void SendFailedMessage();

    // The player has chosen whom a skill reaches: one of those offered, or 0 for a simple blow instead.
    void OnReleaseCommandComplete(int32_t roleID, int32_t selectID, const std::vector<int32_t>& idList,
                                  const Torvane::Game::PBActiveSkillConfig& skillConfig);

    void PauseBattle();
    void ResumeBattle();

  private:
    // What a pause has interrupted.
    enum class BattleState { None, Pause, Running };

    void OnBeginFight(Message& message);
    void OnBeginFighting();
    engine::Routine WaitForNextCommand(float waitingSeconds);
    void DoNextCommand();
    // Gives the seconds to wait before the next step.
    float RunStep(StepType step);
    float GetRoundTime() const;
    void StartTimer(float seconds);
    void OnPauseStatusChanged(Message& message);
    void ShowPauseWindow();
    void OnBattleFinished(Message& message);

    engine::RoutineHandle m_timer;  // of the next step
    BattleState m_battleState = BattleState::None;
    bool m_battleInPause = false;
};

}  // namespace game
