#pragma once
#include <cstdint>
#include <vector>

#include "app/custom_double.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBPrivilegeConfig;
}

namespace game {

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
};

// The book of everything that was found; full pages bring privileges.
class BookController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();

    // --- levels of a collection, which come with its points
    CustomDouble GetCollectionPoint(int32_t collectionType) const;
    // The CollectionID of the level that is reached; 0 before the first one.
    int32_t CalculateCollectionId(int32_t collectionType) const;

    // The granted privileges of this type.
    std::vector<const Torvane::Game::PBPrivilegeConfig*> FindPrivilege(int32_t privilegeType) const;
    // What they add up to.
    int32_t GetSumOfPrivileges(int32_t privilegeType) const;

    // Opens the page of a piece of gear that the player has found.
    void CheckAndUnlockGearBook(int32_t gearId);
    // 0 when it has none.
    static int32_t GetGearBookId(int32_t gearId);
};

}  // namespace game
