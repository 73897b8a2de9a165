/*
 * Gives each kind of command a fixed number, so that the code packing a command and the code
 * reading it agree on what it tells. The values are written out and run from 0 to 43 without gaps
 * or repeats; a new kind needs a free number, because renumbering changes what existing ids mean.
 */
#pragma once
#include <cstdint>

namespace game {

// What a command tells.
enum class CommandID : int32_t {
    None = 0,
    Attack = 1,
    ActiveSkill = 2,
    ActiveSkillDamage = 3,
    ActiveSkillHeal = 4,
    ActiveSkillBuff = 5,
    ActiveSKillSelector = 6,
    ActiveSkillEffect = 7,
    ColddownUpdate = 8,
    DodgeDamage = 9,
    ParryDamage = 10,
    CritcalDamage = 11,
    BuffDamage = 12,
    BuffHeal = 13,
    BuffTaunt = 14,
    BuffTakeAim = 15,
    BuffBeheadedKill = 16,
    BuffUpdate = 17,
    BuffConfusion = 18,
    BuffImmunteControl = 19,
    BuffComboHit = 20,
    BuffDamageLink = 21,
    BuffSuckBlood = 22,
    BuffBounceHit = 23,
    BuffCounterHit = 24,
    InterveneByOther = 25,
    BeheadedKillDamage = 26,
    ReceiveDamage = 27,
    Dizzy = 28,
    Die = 29,
    ShieldDamage = 30,
    InterveneDamage = 31,
    NewRound = 32,
    NewRoundUpdate = 33,
    NextBracket = 34,
    NextHeroRound = 35,
    BattleFinish = 36,
    IntroduceBattle = 37,
    ActorChangeLayer = 38,
    ActorRestoreLayer = 39,
    ReconnectResult = 40,
    MoveTarget = 41,
    MoveBack = 42,
    SuckBlood = 43,
};

}  // namespace game
