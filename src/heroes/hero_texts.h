#pragma once
#include <cstdint>
#include <string>

namespace game {

// How heroes, their classes, skills and levels are called in the player's language. Skills go by their base
// id: all levels of one have the same name.
class HeroTexts {
  public:
    static std::string GetHeroName(int32_t configId);
    static std::string GetHeroClassName(int32_t classId);
    // "LV 7/20", "LV 7" and "LV MAX".
    static std::string GetHeroLevelString(int32_t currentLevel, int32_t maxLevel);
    static std::string GetHeroLevelString(int32_t currentLevel);
    static std::string GetHeroMaxLevelString();
    static std::string ShowLvString(int32_t level) { return GetHeroLevelString(level); }

    static std::string GetActiveSkillName(int32_t skillBaseId);
    static std::string GetHeroInitialSkillDesc(int32_t skillBaseId);
    static std::string GetPassiveSkillName(int32_t skillBaseId);
    static std::string GetHeroPassiveSkillDesc(int32_t skillBaseId);
};

}  // namespace game
