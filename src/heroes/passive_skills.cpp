#include "heroes/passive_skills.h"

#include <algorithm>
#include <vector>

#include "app/static_random.h"
#include "heroes/hero_model.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

const PBPassiveSkillConfig* FindSkill(int32_t id) {
    return id > 0 ? GetConfig<PBPassiveSkillConfig>(id) : nullptr;
}

std::vector<int32_t> FindCandidates(const HeroModel& hero) {
    std::vector<int32_t> ids;
    const PBClassConfig* heroClass = hero.classConfig();
    if (!heroClass) return ids;
    for (const IntEntry& entry : Column(heroClass->passiveskillids()))
        if (Util::CheckPassiveSkillCouldBeUse(entry.value(), hero)) ids.push_back(entry.value());
    return ids;
}

// The last of the rolls finds nobody: the roll must be below a weight, not up to it.
int32_t Roll(const std::vector<int32_t>& candidates, int32_t fallback) {
    if (candidates.empty()) return 0;
    int32_t roll = StaticRandom::Next(1, Util::GetTotalPowerOfSkills(candidates) + 1);
    for (const int32_t id : candidates) {
        const int32_t weight = FindSkill(id)->passiveskillweight();
        if (roll < weight) return id;
        roll -= weight;
    }
    return fallback;
}

}  // namespace

int32_t PassiveSkillRules::RollPassiveSkill(const HeroModel& hero) { return Roll(FindCandidates(hero), 0); }

int32_t PassiveSkillRules::RollPassiveSkillForSwap(const HeroModel& hero) {
    const std::vector<int32_t> candidates = FindCandidates(hero);
    return Roll(candidates, candidates.empty() ? 0 : candidates.back());
}

int32_t PassiveSkillRules::GetMaxPassiveSkillCount() {
    const auto stars = GetAllConfigs<PBHeroStarLevelCoefficientConfig>();
    const auto* highest = stars.Find(stars.Count());
    return highest ? highest->herostarlimitpassiveskillnum() : 0;
}

int32_t PassiveSkillRules::GetHeroSkillUnlockNeedStarLevel(int32_t skillIndex, bool isPassive) {
    const auto allStars = GetAllConfigs<PBHeroStarLevelCoefficientConfig>();
    int32_t needed = allStars.Count();
    for (const auto& stars : allStars) {
        const int32_t places =
            isPassive ? stars.herostarlimitpassiveskillnum() : stars.herostarlimitactiveskillnum();
        if (places > skillIndex) needed = std::min(needed, stars.herostarlevel());
    }
    return needed;
}

bool Util::CheckPassiveSkillCouldBeUse(int32_t skillId, const HeroModel& hero) {
    const PBPassiveSkillConfig* skill = FindSkill(skillId);
    if (!skill || hero.level < skill->learnskillneedherolevel() ||
        hero.stars() < skill->learnskillneedherostarlevel())
        return false;
    return std::ranges::none_of(hero.PassiveSkills, [&](int32_t known) {
        const PBPassiveSkillConfig* knownSkill = FindSkill(known);
        return knownSkill && knownSkill->skillbaseid() == skill->skillbaseid();
    });
}

int32_t Util::GetTotalPowerOfSkills(std::span<const int32_t> skillIDs) {
    int32_t total = 0;
    for (const int32_t id : skillIDs)
        if (const PBPassiveSkillConfig* skill = FindSkill(id)) total += skill->passiveskillweight();
    return total;
}

}  // namespace game
