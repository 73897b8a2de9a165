#pragma once
#include <cstdint>
#include <memory>

namespace Torvane::Game {
class PBActiveSkillConfig;
}

namespace game {

// A row as it is for one actor, with what his belongings change about it.
using ActiveSkillRow = std::shared_ptr<const Torvane::Game::PBActiveSkillConfig>;

// A skill in battle: its row and where it stands. It is ready while nothing is left of its cooldown.
struct BattleActiveSkillModel {
    explicit BattleActiveSkillModel(ActiveSkillRow row) : config(std::move(row)) {}

    ActiveSkillRow config;
    int32_t currentColdRound = 0;  // turns of its owner
};

// Cast again and again, from some round on.
struct ActiveLoopSkillModel : BattleActiveSkillModel {
    ActiveLoopSkillModel(ActiveSkillRow row, int32_t firstRound)
        : BattleActiveSkillModel(std::move(row)), beginCastRound(firstRound) {}

    int32_t beginCastRound;  // counted from 1
};

// Cast when something happens.
struct ConditionTriggerSkillModel : BattleActiveSkillModel {
    using BattleActiveSkillModel::BattleActiveSkillModel;

    int32_t parameterA = 0;  // the dead that had been counted at its last release
    int32_t castTimes = 0;
    bool hasFired = false;  // in the chain of last blows that is under way
};

// Takes effect when its side enters the field.
struct BeforeBattleBeginModel : BattleActiveSkillModel {
    using BattleActiveSkillModel::BattleActiveSkillModel;
};

}  // namespace game
