#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "battle/engine/battle_field.h"
#include "engine/base/dice.h"

namespace battles {

// A battle whose skills, buffs and fighters are made up by dice: ids that lead nowhere, zeros, negative and
// huge numbers, lists with gaps. No table should hold such rows, but one that comes from outside could.
// Whatever they say, a battle has to go on and to end.
class SenselessBattle {
  public:
    explicit SenselessBattle(uint64_t seed);

    game::BattleField& Battle() { return *m_battle; }

  private:
    game::ActorData MakeFighter(game::ActorGroup group);

    engine::RandomDice m_dice;
    std::vector<game::BuffRow> m_buffs;
    std::vector<game::ActiveSkillRow> m_skills;
    std::shared_ptr<const Torvane::Game::PBHeroLevelConfig> m_level;
    std::unique_ptr<game::BattleField> m_battle;
};

}  // namespace battles
