#pragma once
#include <cstdint>
#include <span>

namespace game {

struct HeroModel;

// How heroes come by their passive skills: by chance, from those that their class can learn.
class PassiveSkillRules {
  public:
    // A skill for an empty place; 0 when there is none to learn, and now and then although there is one.
    static int32_t RollPassiveSkill(const HeroModel& hero);
    // One in exchange for another, for which the player pays: 0 only when there is none to learn.
    static int32_t RollPassiveSkillForSwap(const HeroModel& hero);

    // The places that a hero with all stars has.
    static int32_t GetMaxPassiveSkillCount();
    // The stars that open a place for a skill.
    static int32_t GetHeroSkillUnlockNeedStarLevel(int32_t skillIndex, bool isPassive);
};

namespace Util {

// Whether the hero has grown enough for the skill and knows no other level of it.
bool CheckPassiveSkillCouldBeUse(int32_t skillId, const HeroModel& hero);
// How heavy these passive skills weigh together in a draw. Ids of 0 are empty places.
int32_t GetTotalPowerOfSkills(std::span<const int32_t> skillIDs);

}  // namespace Util
}  // namespace game
