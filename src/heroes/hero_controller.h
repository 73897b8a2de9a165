#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "player/user_context.h"

namespace game {

struct HeroModel;

// The player's heroes: how they join him, how high they can rise, and the energy that it takes.
class HeroController : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Heroes = std::vector<std::shared_ptr<HeroModel>>;
    static constexpr int32_t FIRST_HERO = 13;  // whom every player begins with

    // Gives him this hero, with an outfit and an avatar, and saves them. Whoever owns him already gets his
    // own; nothing when there is no such hero.
    HeroModel* ObtainHeroModel(int32_t configId);
    void ObtainHeroModels(const std::vector<int32_t>& configIds);
    // Takes him off the list in memory.
    void DiscardHeroModel(const std::string& id);

    // --- who is there
    bool IsOwnHero(int32_t configId) const { return GetHeroModelByConfigID(configId) != nullptr; }
    HeroModel* GetHeroModelByUUID(const std::string& id) const;
    HeroModel* GetHeroModelByConfigID(int32_t configId) const;
    // Those of a class type; 0 for all.
    int32_t GetHeroCountByClass(int32_t classTypeId) const;
    // Those with at least so many stars.
    int32_t GetHeroCountByStar(int32_t stars) const;
    bool HasHeroAbove(int32_t stars) const { return GetHeroCountByStar(stars + 1) > 0; }
    // The hero who has been with him longest; empty for none.
    std::string GetFirstHeroId() const;
    // The best ones first, as they stood when they were last sorted.
    const Heroes& SortedHeros();
    void RefreshSortedHeros();

    // Reads the figures of his first team, before they are to be seen.
    void CacheSkeletonAssetsOfHeroFormation() const;

    // --- levels
    // The highest one that a hero with so many stars can reach.
    int32_t GetHerolevelLimit(int32_t stars) const;
    int32_t GetHeroMaxLevel(int32_t stars) const { return GetHerolevelLimit(stars); }
    int32_t GetHeroDeltaLevelByPrivilege() const;
    bool IsHeroCanUpdateLevel(int32_t level, int32_t stars) const { return level < GetHerolevelLimit(stars); }
    bool IsHeroCanUpdateLevel(const HeroModel& hero) const;
    // At the limit, and there is no other star that would raise it.
    bool IsReachMaxLevelInCurrentVersion(int32_t level, int32_t stars) const;
    bool IsReachMaxLevelInCurrentVersion(const HeroModel& hero) const;
    bool IsAfforedUpdateHeroLevel(int32_t level) const { return IsAfforedUpdateHeroLevel(level, level + 1); }
    bool IsAfforedUpdateHeroLevel(int32_t startLevel, int32_t endLevel) const;
    bool CanHeroLevelUp(const HeroModel& hero) const;
    // Raises the level by so much if he isn't at his limit yet, even beyond it.
    bool Levelup(HeroModel& hero, int32_t count) const;
    // Pays a level with energy, or tells the player why not. Without needSave it is written with the next
    // save of the wallet.
    bool UpgradeHeroLevel(HeroModel& hero, bool needSave);

    // --- saving
    void SaveHeroModel(const HeroModel& hero) const;
    void SaveAllHeroModels() const;
    // Saves the levels that wait for it, and the energy that they have cost.
    void SaveCacheHeroContents();
    // The wallet's share of that: whatever writes the price also writes what it was paid for.
    void WriteCachedHeroes();

    // Places in the gear bar that have just opened are shown on the home screen.
    void ShowNewGearSlots();

  private:
    Heroes m_sortedHeros;
    Heroes m_cacheHeroModels;  // each once
};

}  // namespace game
