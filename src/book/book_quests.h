#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "app/custom_double.h"
#include "player/currency_price_model.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBBookQuestConfig;
class PBCollectionConfig;
}  // namespace Torvane::Game

namespace game {

// Where a quest of the book stands, as the table numbers it.
struct BookQuestType {
    enum : int32_t { HERO = 10, HERO_OVERVIEW = 11, PET = 20, PET_OVERVIEW = 21, GEAR_OVERVIEW = 31 };
    // The quests that a whole collection has; 0 when there is no such collection.
    static int32_t GetQuest(int32_t collectionType);
};

// What it asks for. A and B are parameters of its row; A names a hero up to 1000, and then a pet.
struct BookQuestCondition {
    enum : int32_t {
        OWNED = 1,       // A
        STAR_LEVEL = 2,  // A has B stars
        HERO_POWER = 3,  // A has had the power B
        BASIC_ACTIVE_SKILL_LEVEL = 4,
        PET_SCORE = 5,
        HERO_CLASS_COUNT = 6,   // B heroes of the class type A, 0 for any
        HERO_STAR_COUNT = 7,    // B heroes of A stars
        PET_QUALITY_COUNT = 8,  // B pets of quality A
        PET_STAR_COUNT = 9,     // B pets of A stars
        PET_BAND_COUNT = 10,    // A friendships
        GEAR_STAR_COUNT = 11,   // B pages of gear that has A stars when it is found
        GEAR_SET_COUNT = 12,    // B sets of the class type A
    };
};

// A quest as it stands in a list.
struct BookQuestModel {
    const Torvane::Game::PBBookQuestConfig* Config;
    bool Claimed = false;
    int32_t ID() const;
};

// The quests of the collection book: each hero, each pet and each collection has some. They stand in chains,
// and claiming one brings the next.
class BookQuests : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Row = Torvane::Game::PBBookQuestConfig;
    using Ids = std::vector<int32_t>;

    // --- the first quests of all chains on a page
    static Ids GetHeroQuests(int32_t heroId);
    static Ids GetPetQuests(int32_t petId);
    static Ids GetBookPreQuestByType(int32_t questType);

    // Of each chain what is claimed, and the quest that he is at.
    std::vector<BookQuestModel> GetBookQuestModelList(const Ids& firstQuests) const;
    CustomDouble GetBookQuestCurrentValue(const Row& quest) const;
    static CustomDouble GetBookQuestTargetValue(const Row& quest);
    static CurrencyPriceModel::Amounts GetRewards(const Row& quest);
    static std::string GetBookQuestDesc(const Row& quest);
    // Whether something can be claimed there.
    bool CheckBookQuestClaim(const Ids& firstQuests) const;

    // --- levels of collections, which each pay once
    bool IsBookCollectionClaimed(int32_t collectionId) const;
    bool CanBookCollectionClaim(int32_t collectionId, int32_t collectionType) const;
    bool CheckBookPrivilegeRewardsClaim(int32_t collectionType) const;

    // --- claiming. The server is asked first; the action runs once the rewards are his
    void ClaimQuest(int32_t questId, std::function<void()> claimed = {});
    void ClaimCollection(int32_t collectionId, std::function<void()> claimed = {});

  private:
    bool IsClaimable(const Row& quest) const;
    void ClaimBookQuestRewards(const Row& quest);
    void ClaimBookCollectionRewards(const Torvane::Game::PBCollectionConfig& level);

    int32_t GetStars(int32_t heroOrPet) const;
    int32_t GetFirstSkillLevel(int32_t heroId) const;
    int32_t GetGearBookCountByStar(int32_t stars) const;
    int32_t GetGearSetCountByClass(int32_t classTypeId) const;
};

}  // namespace game
