#pragma once
#include <cstdint>

#include "app/custom_double.h"

namespace game {

// What the entries of a reward list give. Config tables and mails use the same numbers.
struct RewardTypeIdentifies {
    enum : int32_t {
        CURRENCY_TYPE = 1,
        GEAR_TYPE = 2,
        EXP_TYPE = 3,  // player experience; the entry's id says nothing
        HERO_TYPE = 4,
        STEP_TYPE = 5,  // steps added to today's; the entry's id says nothing
        SKIN_TYPE = 6,
        PET_FRAGNEBT_TYPE = 7,
        RUNE_TYPE = 8,
        CHEST = 9,      // whoever gives one opens it
        PASS_VIP = 99,  // the second row of the season pass
    };
};

// One entry of a reward list or of a weighted draw.
struct CommonItemModel {
    int32_t type = 0;  // a RewardTypeIdentifies
    int32_t id = 0;
    CustomDouble count;
    int32_t weight = 0;  // its chance beside the others; 0 when nothing is drawn

    // A copy to hand out: what was drawn has no weight any more.
    CommonItemModel Clone() const { return {type, id, count, 0}; }
};

// A reward as it is shown. Its kinds are numbered on their own, unlike those of a reward list.
struct Reward {
    enum class RewardType : int32_t { Equip = 0, Currency = 1, Skin = 2 };

    RewardType type = RewardType::Equip;
    int32_t id = 0;
    CustomDouble count;
};

}  // namespace game
