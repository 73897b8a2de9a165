#pragma once
#include <cstdint>

namespace game {

// When a skill is cast: the values of ActiveSkillCastType.
struct SkillDefines {
    enum : int32_t {
        RELEASE_TYPE_ACTIVE_LOOP = 1,
        RELEASE_TYPE_CONDITION_TRIGGER = 2,
        RELEASE_TYPE_BEFORE_BATTLE_BEGIN = 3,
    };
};

struct BattleFieldSkillDefines {
    enum : int32_t {
        // ActiveSkillType: what a skill does.
        SKILL_DAMAGE_TYPE = 1,
        SKILL_HEAL_TYPE = 2,
        SKILL_BUFF_TYPE = 3,
        SKILL_DAMAGE_BUFF_TYPE = 4,
        SKILL_HEAL_BUFF_TYPE = 5,
        SKILL_DISPERSE_BUFF_TYPE = 6,
        SKILL_DISPERSE_BUFF_SELF_TYPE = 7,
        SKILL_CLEAR_COLDDOWN_BUFF_TYPE = 8,
        SKILL_DES_HEAL_POINT_BUFF_TYPE = 9,
        SKILL_EAT_AND_GIVE_MYSELF_BUFF_TYPE = 10,
        // AllyOrEnemy: whom it reaches.
        TARGET_ALLY = 1,
        TARGET_ENEMY = 2,
        // TriggerConditionType: what wakes a skill that waits for something.
        TRIGGER_SKILL_CHECK_DEAD_SELF = 1,
        TRIGGER_SKILL_CHECK_HEAL_POINT = 2,
        TRIGGER_SKILL_CHECK_DEAD_ALLY_FORMATION = 3,
        TRIGGER_SKILL_CHECK_DEAR_ENEMY_FORMATION = 4,
    };
};

}  // namespace game
