#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "battle/engine/battle_field.h"
#include "engine/base/dice.h"

namespace Torvane::Game {
class PBHeroConfig;
}

namespace battles {

// Heroes of the same level and stars, with the skills that such heroes have, but without gear and pets. They
// meet others like them, a level field on which classes and skills can be compared, or monsters.
class HeroTeams {
  public:
    struct Setting {
        int32_t level = 30;
        int32_t stars = 4;
        std::vector<int32_t> heroes;    // of the first side; four picked by dice when there are none
        std::vector<int32_t> monsters;  // heroes when there are none
        int32_t monsterLevel = 30;
        std::vector<int32_t> packages;  // waves of monsters instead
        double health = 1;              // times as much as heroes have by themselves
    };

    HeroTeams(std::shared_ptr<const game::BattleTables> tables, engine::Dice& dice, const Setting& setting);

    game::BattleField& Battle() { return *m_battle; }
    // The next package of monsters takes the field, if there is one.
    bool NextWave();
    // The class types that fight for a side.
    const std::vector<int32_t>& ClassTypesOf(game::ActorGroup group) const {
        return m_classTypes[size_t(group)];
    }

  private:
    void AddTeam(game::ActorGroup group, const Setting& setting);
    void AddHero(game::ActorGroup group, int32_t position, const Torvane::Game::PBHeroConfig& hero,
                 const Setting& setting);
    void AddMonster(int32_t monsterID, int32_t level, int32_t position);

    engine::Dice& m_dice;
    std::vector<int32_t> m_classTypes[2];
    std::vector<int32_t> m_packages;  // that haven't come yet, the last one first
    std::unique_ptr<game::BattleField> m_battle;
};

}  // namespace battles
