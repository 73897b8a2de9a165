#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "app/custom_double.h"
#include "app/ordered_map.h"

namespace game {

struct BattleFinishCommand;

// What a battle on a stage, or a sweep of it, has brought: for the pages that show it, and for whoever hears
// of a victory.
struct PVEResultViewModel {
    int32_t stageId = 0;
    bool victory = false;
    int32_t starsCount = 0;
    std::array<int32_t, 3> starIDs{};  // the quests that earned a star; 0 for none
    std::vector<int32_t> heros;        // by their ids in the tables, as all that follows
    std::vector<int32_t> skins;
    std::vector<int32_t> gears;
    std::vector<int32_t> sellGears;  // found no room in the bag and were sold
    OrderedMap<int32_t, CustomDouble> currencies;
    OrderedMap<int32_t, CustomDouble> sellCurrencies;
    OrderedMap<int32_t, CustomDouble> petFragments;

    static PVEResultViewModel GenerateViewModel(const BattleFinishCommand& command);
};

// Tells everybody of a victory, and saves the experience it brings: quests and the tutorial go by it, too.
void SendStageVictory(const PVEResultViewModel& result);

}  // namespace game
