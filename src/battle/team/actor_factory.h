#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "battle/engine/base_actor_model.h"
#include "battle/engine/battle_tables.h"

namespace Torvane::Game {
class PBActiveSkillConfig;
class PBClassConfig;
}  // namespace Torvane::Game

namespace game {

// Makes fighters out of the config tables, for battles with and without a player. What the tables don't know
// is logged and left out.
class ActorFactory {
  public:
    // The rows that battles look up.
    static std::shared_ptr<const BattleTables> ReadBattleTables();

    // A hero of a class, with his attributes by their ids in PBTableAttributeParameterConfig. He has no
    // skills yet.
    static ActorData MakeHero(const Torvane::Game::PBClassConfig& classConfig, int32_t level,
                              const AttributeTable& properties);
    // Gives him a skill, as his belongings have changed it; `vary` does the same to the buffs that it can
    // give.
    using VaryBuff = std::function<Torvane::Game::PBBuffConfig(const Torvane::Game::PBBuffConfig&)>;
    static void AddSkill(ActorData& actor, Torvane::Game::PBActiveSkillConfig skill, const VaryBuff& vary);

    // Nothing for an unknown monster.
    static std::optional<ActorData> MakeMonster(int32_t monsterID, int32_t level);

    // Buffs that act from the first moment on.
    static void AddInitialBuffs(ActorData& actor, const std::vector<int32_t>& buffIDs);
};

}  // namespace game
