#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "app/custom_double.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBCollectionConfig;
class PBPrivilegeConfig;
}  // namespace Torvane::Game

namespace game {

class Message;

// What a privilege changes. Up to 20 the hero book grants them, up to 30 the pet book, then the gear book.
struct PrivilegeType {
    enum : int32_t {
        HERO_STAR = 11,
        HERO_LEVEL = 12,
        RUNE_BAG = 13,
        RUNE_RANDOM_UNLOCK = 14,
        RUNE_RANDOM_MINE = 15,
        PET_STAR = 21,
        PET_LEVEL = 22,
        PET_REBORN_SAVE = 23,
        PET_REBORN_PROB = 24,
        PET_REBORN_BACK = 25,
        PET_REBORN_BACK_UP = 26,
        GEAR_STAR = 31,
        GEAR_LEVEL = 32,
        GEAR_BAG = 33,
        GEAR_SELL = 34,
        GEAR_SELL_BACK = 35,
    };
};

struct BookCollectionType {
    enum : int32_t { HERO = 1, PET = 2, GEAR = 3 };
    static constexpr bool IsOne(int32_t type) { return type >= HERO && type <= GEAR; }
};

// The book of all heroes, pets and pieces of gear. Whoever fills its pages rises through the levels of a
// collector, one ladder for each of the three, and each level brings lasting privileges.
class BookController : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Level = Torvane::Game::PBCollectionConfig;
    using Privilege = Torvane::Game::PBPrivilegeConfig;

    // Follows the player's points from now on.
    void Init();

    // --- levels of a collection. A level goes by its CollectionID, 0 before the first one
    CustomDouble GetCollectionPoint(int32_t type) const;
    int32_t GetCurrentCollectionId(int32_t type) const;
    // All levels, from the first of the heroes to the last of the gear.
    static std::vector<const Level*> GetCollectionList();
    // Nothing after the last one.
    static const Level* GetNextCollectionConfig(int32_t collectionId, int32_t type);

    static std::string GetPointIconName(int32_t type);
    // Grey before the level is reached.
    std::string GetCollectionIconName(int32_t collectionId, int32_t type) const;
    static std::string GetCollectionName(int32_t collectionId, int32_t type);
    static std::string GetCollectionLevelText(int32_t collectionId);

    // --- privileges. Those of the present level count, and no others
    std::vector<const Privilege*> FindPrivilege(int32_t privilegeType) const;
    // What they add up to.
    int32_t GetSumOfPrivileges(int32_t privilegeType) const;
    // Numbers stand out in this colour.
    static std::string GetPrivilegeDesc(int32_t privilegeId, const std::string& color);

    // --- pages of gear
    // Opens the page of a piece of gear that the player has found.
    void CheckAndUnlockGearBook(int32_t gearId);
    // 0 when it has none.
    static int32_t GetGearBookId(int32_t gearId);

  private:
    int32_t CalculateCollectionId(int32_t type) const;
    void OnCurrencyChanged(Message& message);

    // By collection, as the tables of this generation have them. Each is worked out when somebody asks.
    mutable std::array<int32_t, BookCollectionType::GEAR> m_levels{};
    mutable int m_tables = -1;
};

}  // namespace game
