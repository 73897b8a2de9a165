#pragma once
#include <cstdint>
#include <string>

namespace game {

struct HeroModel;

// Tells the player what an active skill does: when it is cast, on whom, and with which numbers and buffs, all
// as his hero's clothes, gear and runes have changed them.
class SkillDescriptionContorller {
  public:
    // Several lines, each with its end; nothing for a skill that isn't in the tables. Buffs are coloured.
    static std::string GetInitialtiveSkillConditionDesc(int32_t skillId, const HeroModel& ownedHero);
    // The same, and behind each number what the next level makes of it. For texts on cream.
    static std::string DescribeUpgrade(int32_t skillId, const HeroModel& ownedHero);
};

}  // namespace game
