/*
 * Carries out the effects of skills and decides how buffs are received. SKILL_TakeEffect uses the
 * skill's type as an index into a table of steps and runs them on the caster and on each target it
 * finds. Steps that give buffs end in SKILL_ActiveBuff, which announces a buff only if
 * SKILL_ReceiveBuff accepted it. That method refuses, renews or adds the buff, guided by the
 * Reception of its second type. What happened is told through commands packed into the battle's
 * queue.
 */
#include "battle/engine/rules/skill_effect_rules.h"

#include <algorithm>
#include <array>

#include "battle/engine/buff_defines.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/engine/rules/battle_field_ai_controller.h"
#include "proto/battle_config.pb.h"
#include "storage/column.h"

namespace game {
namespace {

// How buffs of one kind are received, where it isn't like all others.
struct Reception {
    bool isValidAtOnce = false;     // doesn't wait for its first count
    bool isRefusedIfGiven = false;  // when the giver holds one himself
    // TAUNT and TAKE_AIM both set this, so a new buff of either kind drives out the other kind
    // too.
    bool isOnePerSide = false;      // of all kinds that draw blows
    // Weaker than isOnePerSide: buffs from the same giver stay, so one actor can protect several
    // allies.
    bool isOneGiverPerSide = false;
    bool isInStacks = false;  // comes again instead of beginning anew
};

// The result refers to a static constant, so callers may keep the reference.
const Reception& ReceptionOf(int32_t effect) {
    static constexpr Reception ORDINARY{};
    static constexpr Reception TAUNT{.isValidAtOnce = true, .isOnePerSide = true};
    static constexpr Reception TAKE_AIM{.isOnePerSide = true};
    static constexpr Reception INTERVENE{.isValidAtOnce = true, .isOneGiverPerSide = true};
    static constexpr Reception SAVES_LIFE{.isValidAtOnce = true, .isRefusedIfGiven = true};
    static constexpr Reception STACKS{.isInStacks = true};
    switch (effect) {
        case BuffDefines::TAUNT:
            return TAUNT;
        case BuffDefines::TAKE_AIM:
            return TAKE_AIM;
        case BuffDefines::INTERVENE:
            return INTERVENE;
        case BuffDefines::DLEAY_DEAD:
        case BuffDefines::AVOID_DEAD_DAMAGE:
            return SAVES_LIFE;
        case BuffDefines::MULTIPLE_INCREASE_ATTRIBTE:
            return STACKS;
        default:
            return ORDINARY;
    }
}

}  // namespace

// --- what skills do

// A skill is a list of steps: one before its targets, up to two for each of them, one afterwards. The first
// and the last are for the caster himself.
struct SkillEffectRules::Effect {
    using Step = void (SkillEffectRules::*)(BaseActorModel&, BaseActorModel&, const Skill&);
    Step before = nullptr;
    // A row that names fewer steps leaves the rest null, and SKILL_TakeEffect skips those.
    std::array<Step, 2> forEach{};
    Step after = nullptr;
};

void SkillEffectRules::SKILL_TakeEffect(BaseActorModel& caster, const Skill& skill,
                                        const std::vector<int32_t>& targets, const ActorMap& side) {
    using R = SkillEffectRules;
    // The position of a row is the activeskilltype it serves, so a row put in the middle would
    // change the meaning of all types after it. Type 4 deals damage to a target and then gives him
    // buffs. Types 6 and 7 differ in who gets the buffs: with 6 each target after his own
    // dispelling, with 7 the caster, once, after all targets.
    static constexpr std::array<Effect, 11> EFFECTS = {{
        {},
        {.forEach = {&R::Damage}},
        {.forEach = {&R::Heal}},
        {.forEach = {&R::GiveBuffs, &R::GiveFixedBuffs}},
        {.forEach = {&R::Damage, &R::GiveBuffs}},
        {.forEach = {&R::Heal, &R::GiveBuffs}},
        {.forEach = {&R::SKILL_DisperseBuff, &R::GiveBuffs}},
        {.forEach = {&R::SKILL_DisperseBuff}, .after = &R::GiveBuffs},
        {.forEach = {&R::SKILL_ClearColddown, &R::GiveBuffs}},
        {.before = &R::PayHealth, .forEach = {&R::GiveBuffs}},
        {.forEach = {&R::SKILL_EatBuffHandle}},
    }};
    const int32_t type = skill.activeskilltype();
    // With 11 rows the types 0 to 10 are accepted. Type 0 passes too, but its row has no steps.
    if (type < 0 || type >= int32_t(EFFECTS.size())) return;

    const Effect& effect = EFFECTS[size_t(type)];
    if (effect.before) (this->*effect.before)(caster, caster, skill);
    for (const int32_t id : targets) {
        // Looked up once for both steps, so the second still runs on a target whom the first has
        // taken off the field. An id that is no longer on the side gives null and is passed over,
        // which matters when a skill is repeated with the same list.
        BaseActorModel* target = side.Find(id);
        for (const Effect::Step step : effect.forEach)
            if (step && target) (this->*step)(caster, *target, skill);
    }
    // Runs once, even if there were no targets.
    if (effect.after) (this->*effect.after)(caster, caster, skill);
}

void SkillEffectRules::Damage(BaseActorModel& caster, BaseActorModel& target, const Skill& skill) {
    rules().DAMAGE_AtiveSkill(caster, target, rules().BUFF_ShieldDetermine(target), skill);
}

void SkillEffectRules::Heal(BaseActorModel&, BaseActorModel& target, const Skill& skill) {
    rules().HEAL_ActiveSkill(target, skill);
}

void SkillEffectRules::GiveBuffs(BaseActorModel& caster, BaseActorModel& target, const Skill& skill) {
    SKILL_BuffHandle(caster, target, skill, false);
}

void SkillEffectRules::GiveFixedBuffs(BaseActorModel& caster, BaseActorModel& target, const Skill& skill) {
    SKILL_BUFFHandle_Parameter(caster, target, skill, false);
}

void SkillEffectRules::SKILL_DisperseBuff(BaseActorModel&, BaseActorModel& target, const Skill& skill) {
    const auto& effects = skill.activeskillparameterattributeid();
    // One pass removes the buffs of all listed second types. The update is packed even if nothing
    // matched.
    target.RemoveBuffs([&](const BuffModel& buff) {
        return std::any_of(effects.begin(), effects.end(),
                           [&](const auto& entry) { return entry.value() == buff.secondType; });
    });
    rules().battle.Commands().Pack<BuffUpdateCommand>(CommandID::BuffUpdate, target, false);
}

// Each buff that he eats gives the caster another chance of his own.
void SkillEffectRules::SKILL_EatBuffHandle(BaseActorModel& caster, BaseActorModel& target,
                                           const Skill& skill) {
    for (const auto& entry : Column(skill.activeskillparameterattributeid())) {
        const int32_t eaten =
            target.RemoveBuffs([&](const BuffModel& buff) { return buff.secondType == entry.value(); });
        // If two buffs were eaten, the caster goes through the skill's whole buff list twice, with
        // new rolls each time. A second type that is listed twice finds nothing the second time.
        for (int32_t meal = 0; meal < eaten; ++meal) SKILL_BuffHandle(caster, caster, skill, false);
        rules().battle.Commands().Pack<BuffUpdateCommand>(CommandID::BuffUpdate, target, true);
    }
}

void SkillEffectRules::SKILL_ClearColddown(BaseActorModel&, BaseActorModel& target, const Skill&) {
    for (auto& skill : target.GetActiveLoopSkillModels()) skill.currentColdRound = 0;
    for (auto& skill : target.GetConditionTriggerSkillModels()) skill.currentColdRound = 0;
    // Has to follow both loops, because it reports the shortest wait from the values they reset. A
    // skill that still waits for its beginCastRound keeps waiting, as only currentColdRound was
    // cleared.
    rules().SKILL_UpdateSortestColddownTime(target);
}

// Nobody dies of what he pays: the skill is only ready while he has more.
void SkillEffectRules::PayHealth(BaseActorModel& caster, BaseActorModel&, const Skill& skill) {
    // skillparameterc is a share of the maximum, not of the current health: 0.2 with a maximum of
    // 500 costs 100. The price goes straight to ReceiveDamage, without the shield check that
    // Damage makes.
    const double price = skill.skillparameterc() * caster.GetMaxHP();
    caster.ReceiveDamage(price);
    rules().battle.Commands().Pack<HealthCommand>(CommandID::ActiveSkillDamage, caster, price);
}

// --- which buffs are given

void SkillEffectRules::SKILL_BuffHandle(BaseActorModel& source, BaseActorModel& target, const Skill& skill,
                                        bool isActive) {
    for (const auto& entry : Column(skill.targetbuffid())) {
        // Skipped before the roll, so an empty entry uses up no chance.
        if (entry.value() == 0) continue;
        // A roll equal to the chance still succeeds: with a chance of 30, a roll of 30 gives the
        // buff and 31 doesn't. The entries share one chance but roll separately.
        if (skill.targetbuffchance() < int32_t(rules().RollChance())) continue;
        // The row comes from the giver's cache, not the receiver's. If he has none for this id,
        // the entry is passed over.
        if (const Buff* buff = source.FindCacheBuffConfig(entry.value()))
            SKILL_ActiveBuff(source, target, *buff, isActive);
    }
}

void SkillEffectRules::SKILL_BUFFHandle_Parameter(BaseActorModel& source, BaseActorModel& target,
                                                  const Skill& skill, bool isActive) {
    for (const auto& entry : Column(skill.skillparametere()))
        if (const Buff* buff = source.FindCacheBuffConfig(entry.value()))
            SKILL_ActiveBuff(source, target, *buff, isActive);
}

void SkillEffectRules::SKILL_ActiveBuff(BaseActorModel& source, BaseActorModel& target, const Buff& buff,
                                        bool isActive) {
    // A renewed buff counts as received and is announced like a new one.
    if (SKILL_ReceiveBuff(source, target, buff))
        rules().battle.Commands().Pack<ActiveSkillBuffCommand>(source, target, buff, isActive);
}

// --- how they are received

bool SkillEffectRules::SKILL_ReceiveBuff(BaseActorModel& source, BaseActorModel& target, const Buff& buff) {
    const Reception& reception = ReceptionOf(buff.buffsecondtypeid());
    const auto& held = source.GetBuffModels();
    // This looks at the giver's buffs, not the target's. It comes before the renewal below, so an
    // actor who holds such a buff can't renew it on himself either.
    if (reception.isRefusedIfGiven && std::any_of(held.begin(), held.end(), [&](const auto& other) {
            return other->secondType == buff.buffsecondtypeid();
        }))
        return false;
    MakeRoomOnSide(source, target, buff);  // also for a buff that is refused below

    if (rules().BUFF_ImmunteControl_Determine(target, buff)) {
        rules().battle.Commands().Pack<IBaseCommand>(CommandID::BuffImmunteControl, &target, false);
        return false;
    }
    // Renewal comes before the check for room, so a full group doesn't keep a held buff from being
    // renewed. Stacking buffs skip it, or a second copy could never be added.
    if (!reception.isInStacks && SKILL_ReuseExitBuff(source, target, buff)) return true;
    if (!HasRoomFor(target, buff)) return false;

    std::unique_ptr<BuffModel> received = buff.buffsecondtypeid() == BuffDefines::ATTACK_SHIELD
                                              ? std::make_unique<ShieldBuffModel>(buff, source)
                                              : std::make_unique<BuffModel>(buff, source);
    // Must be set before the move, which leaves received empty.
    received->isValid = reception.isValidAtOnce;
    target.AddBuff(std::move(received));
    return true;
}

// One actor on a side can draw blows to himself, and one can protect others.
void SkillEffectRules::MakeRoomOnSide(const BaseActorModel& source, const BaseActorModel& target,
                                      const Buff& buff) {
    const Reception& reception = ReceptionOf(buff.buffsecondtypeid());
    if (!reception.isOnePerSide && !reception.isOneGiverPerSide) return;
    for (BaseActorModel* actor : rules().battle.FormationOf(target.GetGroup())) {
        // The giver is compared only for kinds with isOneGiverPerSide. A new TAUNT removes every
        // TAUNT and TAKE_AIM on the side, the target's own included, so it is added afresh rather
        // than renewed. A new INTERVENE removes only those that came from another giver.
        const int32_t removed = actor->RemoveBuffs([&](const BuffModel& other) {
            return reception.isOnePerSide
                       ? ReceptionOf(other.secondType).isOnePerSide
                       : ReceptionOf(other.secondType).isOneGiverPerSide && other.sourceActor != &source;
        });
        if (removed > 0)
            rules().battle.Commands().Pack<BuffUpdateCommand>(CommandID::BuffUpdate, *actor, true);
    }
}

bool SkillEffectRules::SKILL_ReuseExitBuff(BaseActorModel& source, BaseActorModel& target, const Buff& buff) {
    for (const auto& held : target.GetBuffModels()) {
        // Compared by base id, so a buff with another buffid but the same base renews the held one
        // instead of standing beside it. The first match is enough.
        if (held->buffConfig->buffbaseid() != buff.buffbaseid()) continue;
        held->ReuseExitBuff(source);
        return true;
    }
    return false;
}

// A buff that stacks has a limit of its own; all others share the limit of their group.
bool SkillEffectRules::HasRoomFor(const BaseActorModel& target, const Buff& buff) {
    const bool isInStacks = ReceptionOf(buff.buffsecondtypeid()).isInStacks;
    const auto& held = target.GetBuffModels();
    // Counts what is held before the new buff is added: with a limit of 3, two held buffs leave
    // room and three don't. For a stacking buff only copies with the same buffid count, and the
    // limit is the first value of buffparametera.
    const auto crowding = std::count_if(held.begin(), held.end(), [&](const auto& other) {
        return isInStacks ? other->secondType == buff.buffsecondtypeid() &&
                                other->buffConfig->buffid() == buff.buffid()
                          : other->buffConfig->bufffirsttypeid() == buff.bufffirsttypeid();
    });
    const int32_t limit = isInStacks ? Column(buff.buffparametera()).Get(0)
                                     : rules().battle.Tables().GetCoexistNumLimit(buff.bufffirsttypeid());
    return crowding < limit;
}

}  // namespace game
