#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "battle/engine/battle_field.h"
#include "engine/base/dice.h"

namespace battles {

// Two teams of four heroes of the same level and stars, picked by dice from all classes, with the skills that
// such heroes have, but without gear and friends: a level field, on which classes and skills can be compared.
class HeroTeams {
  public:
    HeroTeams(std::shared_ptr<const game::BattleTables> tables, uint64_t seed, int32_t level, int32_t stars);

    game::BattleField& Battle() { return *m_battle; }
    // The class types that fight for a side.
    const std::vector<int32_t>& ClassTypesOf(game::ActorGroup group) const {
        return m_classTypes[size_t(group)];
    }

  private:
    void AddHero(game::ActorGroup group, int32_t position, int32_t level, int32_t stars);

    engine::RandomDice m_dice;
    std::vector<int32_t> m_classTypes[2];
    std::unique_ptr<game::BattleField> m_battle;
};

}  // namespace battles
