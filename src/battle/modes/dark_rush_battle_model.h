#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "battle/modes/battle_model.h"

namespace Torvane::Game {
class PBBlackBuffConfig;
class PBBlackStageConfig;
}  // namespace Torvane::Game

namespace game {

// A try at the dark rush: up to three teams, one after the other, against as many waves as they can stand,
// all under a dark buff. The waves that they beat are the record, so it ends as won, unless the player
// leaves.
class DarkRushBattleModel : public BattleModel {
  public:
    // What the event knows of this try.
    struct Try {
        const Torvane::Game::PBBlackStageConfig& stage;
        const Torvane::Game::PBBlackBuffConfig* buff = nullptr;  // there may be none
        std::vector<Formation<std::string>> groups;              // in their order; empty ones take no part
        int32_t historyRecord = 0;                               // the most waves so far
        int32_t triesToday = 0;
        // Keeps the waves that were beaten, counts the try and tells the server. Saved with the rewards.
        std::function<void(int32_t waves)> finish;
    };

    explicit DarkRushBattleModel(Try darkRush);

    void ChangeSpeedValue(SpeedFlag changeValue) override { speedValue = changeValue; }
    void InitUserFormationHandle() override;
    void InitEnemyFormationHandle() override;
    void UserFormationAllDieHandle() override;
    void EnemyFormationAllDieHandle() override;
    void ForceQuitBattleHandle() override;
    int32_t GetMaxCircle() const override { return 110; }
    void MaxCircleHandle() override { OnBattleWinFinish(); }

    std::string GetUserRoundContentInfo() const override;
    std::string GetEnemyRoundContentInfo() const override;

    // Nothing when there is no dark buff.
    const Torvane::Game::PBBlackBuffConfig* blackBuffConfig() const { return m_try.buff; }
    bool HasTeam() const { return !m_try.groups.empty(); }
    int32_t currentHeroRound = 0;  // teams that have fallen

  private:
    int32_t MaxHeroRound() const { return int32_t(m_try.groups.size()); }
    // The packages of all waves, in their order.
    void ReadWaves();
    void GiveDarkBuffs(ActorGroup group);
    void OnBattleWinFinish();

    Try m_try;
    Ids m_waves;
    Pets m_pets;
    Ids m_bandPets;
};

}  // namespace game
