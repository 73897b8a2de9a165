#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "app/custom_double.h"
#include "app/ordered_map.h"

namespace Torvane::Game {
class PBBlackStageConfig;
class PBStageConfig;
}  // namespace Torvane::Game

namespace game {

class BattleModel;
struct UserModel;

// What a victory on a stage brings. These draw and judge; nothing is granted here.
class StageRewards {
  public:
    using Ids = std::vector<int32_t>;
    using Amounts = OrderedMap<int32_t, CustomDouble>;
    using StageConfig = Torvane::Game::PBStageConfig;
    // What a stage's first victory brings. These types have numbers of their own.
    enum class FirstAward : int32_t { HERO = 1, CURRENCY = 2, GEAR = 3, SKIN = 4, PET_FRAGMENTS = 7 };

    static Amounts GetPVEBattleResult_Currency(const StageConfig& stage);
    // Rows of PBLootConfig, and what is in them. Of a pet that comes twice, the later fragments count.
    static Ids GetPVEBattleResult_LootPackage(const StageConfig& stage);
    static Ids GetPVEBattleResult_Gears(const Ids& loot);
    static Amounts GetPVEBattleResult_PetFragment(const Ids& loot);

    // What so many waves of a dark rush are worth.
    static Amounts GetDarkRushCurrency(const Torvane::Game::PBBlackStageConfig& stage, int32_t waves);

    // The star quests that this battle has met, each in its place; 0 for the others.
    static std::array<int32_t, 3> GetPVEBattleStarIDList(BattleModel& battle, const UserModel& user,
                                                         bool victory);
};

}  // namespace game
