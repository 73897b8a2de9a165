#pragma once
#include <cstdint>

#include "app/ordered_map.h"
#include "battle/engine/attribute_table.h"

namespace Torvane::Game {
class PBGearAttributeConfig;
}

namespace game {

// The pieces of one gear set on one hero, counted by kind.
struct HeroGearSetModel {
    OrderedMap<int32_t, int32_t> gearConfigInSet;

    // Two pieces of a kind count as one.
    int32_t GetGearSetCount() const { return int32_t(gearConfigInSet.size()); }
    void Add(int32_t gearConfigId) { ++gearConfigInSet[gearConfigId]; }
};

// What a set does once a hero wears so many of its pieces.
const Torvane::Game::PBGearAttributeConfig* FindSetEffect(int32_t setId, int32_t pieces);
// The numbers of all that it does by then, as they stand in the table, however good the pieces are.
void AddSetNumbers(AttributeTable& attributes, int32_t setId, int32_t pieces);

}  // namespace game
