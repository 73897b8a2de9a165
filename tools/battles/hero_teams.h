#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "battle/engine/battle_field.h"
#include "engine/base/dice.h"

namespace battles {

// Four heroes of the same level and stars, picked by dice from all classes, with the skills that such heroes
// have, but without gear and friends. They meet others like them, a level field on which classes and skills
// can be compared, or a wave of monsters.
class HeroTeams {
  public:
    struct Setting {
        int32_t level = 30;
        int32_t stars = 4;
        std::vector<int32_t> monsters;  // heroes when there are none
        int32_t monsterLevel = 30;
        double health = 1;  // times as much as heroes have by themselves
    };

    HeroTeams(std::shared_ptr<const game::BattleTables> tables, engine::Dice& dice, const Setting& setting);

    game::BattleField& Battle() { return *m_battle; }
    // The class types that fight for a side.
    const std::vector<int32_t>& ClassTypesOf(game::ActorGroup group) const {
        return m_classTypes[size_t(group)];
    }

  private:
    void AddTeam(game::ActorGroup group, const Setting& setting);
    void AddHero(game::ActorGroup group, int32_t position, const Setting& setting);
    void AddMonsters(const Setting& setting);

    engine::Dice& m_dice;
    std::vector<int32_t> m_classTypes[2];
    std::unique_ptr<game::BattleField> m_battle;
};

}  // namespace battles
