#include "heroes/hero_texts.h"

#include <fmt/format.h>

#include "app/texts.h"

namespace game {
std::string HeroTexts::GetHeroName(int32_t configId) {
    return GetText(fmt::format("hero.name.{}", configId));
}
std::string HeroTexts::GetHeroClassName(int32_t classId) {
    return GetText(fmt::format("hero.class.{}", classId));
}

std::string HeroTexts::GetHeroLevelString(int32_t currentLevel, int32_t maxLevel) {
    return GetText("LV {0}/{1}", currentLevel, maxLevel);
}
std::string HeroTexts::GetHeroLevelString(int32_t currentLevel) { return GetText("LV {0}", currentLevel); }
std::string HeroTexts::GetHeroMaxLevelString() { return GetText("LV {0}", GetText("rpg.common.MAX")); }

std::string HeroTexts::GetActiveSkillName(int32_t skillBaseId) {
    return GetText(fmt::format("skill.initial.{}", skillBaseId));
}
std::string HeroTexts::GetHeroInitialSkillDesc(int32_t skillBaseId) {
    return GetText(fmt::format("skill.initial.desc.{}", skillBaseId));
}
std::string HeroTexts::GetPassiveSkillName(int32_t skillBaseId) {
    return GetText(fmt::format("skill.passive.{}", skillBaseId));
}
std::string HeroTexts::GetHeroPassiveSkillDesc(int32_t skillBaseId) {
    return GetText(fmt::format("skill.passive.desc.{}", skillBaseId));
}

}  // namespace game
