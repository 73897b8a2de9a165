#pragma once
#include <cstdint>

#include "battle/engine/attribute_formulas.h"
#include "battle/engine/attribute_table.h"

namespace Torvane::Game {
class PBClassConfig;
}

namespace game {

// All attributes of a hero or a monster at once, and the power that they are worth. Part of UserContext;
// these know the config tables, but no player.
class AttributeTables {
  public:
    // A hero's attributes by their ids in PBTableAttributeParameterConfig; none when there is no such star or
    // level.
    static AttributeTable GetHeroPropertyAttribute(const Torvane::Game::PBClassConfig& classConfig,
                                                   int32_t stars, int32_t level,
                                                   const AttributeBonuses& bonuses);

    // The same attributes by AttribteTableType, as battles use them. What the properties lack is 0.
    static AttributeTable GetAttributesByType(const Torvane::Game::PBClassConfig& classConfig,
                                              const AttributeTable& properties);

    // A monster's attributes by AttribteTableType. Unknown rows are logged and left out; an unknown monster
    // has none.
    static AttributeTable GetMonsterBasicAttribute(int32_t monsterID, int32_t level);

    // What the attributes count in power, by their weights in PBAttributeMapConfig.
    static double GetPowerOfProperties(const Torvane::Game::PBClassConfig& classConfig,
                                       const AttributeTable& properties);
    // The power of a hero who has just been won.
    static double GetHeroDefaultPower(int32_t heroID);
};

}  // namespace game
