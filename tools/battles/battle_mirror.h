#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "battle/engine/battle_field.h"

namespace battles {

// Follows a battle by its commands alone, like somebody who watches: who stands, and with how much health.
// Whatever it knows otherwise than the battle itself, nobody would see rightly.
class BattleMirror {
  public:
    // Everybody who is on the field now.
    explicit BattleMirror(game::BattleField& battle);

    void Watch(const game::CommandPackage& package);
    // What the battle knows otherwise; empty when both agree.
    std::string Compare();

  private:
    game::BattleField& m_battle;
    std::map<int32_t, double> m_health;  // of those who stand, by id
};

}  // namespace battles
