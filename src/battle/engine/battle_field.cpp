/*
 * Runs a battle as a row of steps, while the rules behind m_rules decide what happens in them.
 * Actors join through AddActor, which makes m_cast their owner; formations, initial lists and turn
 * order hold plain pointers to them. InitBattleStepList fixes the turn order, then OnMoveNextStep
 * names the steps and RunStep carries them out, both going by stepIndex. An actor who falls has to
 * be taken out with RemoveActorFromSortList, or his turn would still come.
 */
#include "battle/engine/battle_field.h"

#include <fmt/format.h>

#include <algorithm>

#include "battle/engine/attribte_table_type.h"
#include "battle/engine/rules/battle_field_ai_controller.h"
#include "engine/base/log.h"

namespace game {

// The rules are made before the formations, which are declared after m_rules: their constructor
// may keep the reference to the battle, but must not ask it for actors.
BattleField::BattleField(std::shared_ptr<const BattleTables> tables, engine::Dice& dice)
    : m_cast(std::make_shared<Cast>(Cast{std::move(tables), {}})),
      m_dice(dice),
      m_commands(m_cast),
      m_rules(std::make_unique<BattleFieldAIController>(*this)) {}

BattleField::~BattleField() = default;

BaseActorModel& BattleField::AddActor(ActorData data) {
    const int32_t id = NextActorID();
    return AddActor(std::make_unique<BaseActorModel>(id, std::move(data), Tables(), m_dice));
}

BaseActorModel& BattleField::AddActor(std::unique_ptr<BaseActorModel> added) {
    BaseActorModel& actor = *m_cast->actors.emplace_back(std::move(added));
    FormationOf(actor.GetGroup()).Add(actor);
    (actor.GetGroup() == ActorGroup::User ? InitialUserFormation : InitialEnemyFormation).push_back(&actor);
    return actor;
}

// The actors stay alive in m_cast, and stay in the turn order until InitBattleStepList is called
// again.
void BattleField::ClearSide(ActorGroup group) {
    FormationOf(group).Clear();
    (group == ActorGroup::User ? InitialUserFormation : InitialEnemyFormation).clear();
    for (auto* actor : FormationOf(group == ActorGroup::User ? ActorGroup::Enemy : ActorGroup::User))
        m_rules->SKILL_ForgetDeadOpponents(*actor);
}

void BattleField::EnterField(ActorGroup group) { m_rules->STEP_AllForamtionInitComplete(FormationOf(group)); }

// Sorting is stable and the user's side goes in first, so at equal speed it acts first. Later
// changes of speed don't count until the next call.
StepType BattleField::InitBattleStepList() {
    m_sortedActor = m_userFormations.All();
    m_sortedActor.insert(m_sortedActor.end(), m_enemyFormations.begin(), m_enemyFormations.end());
    const auto speed = [](const BaseActorModel* actor) {
        return actor->GetAtrribteTableValue(AttribteTableType::SpeedValue, false);
    };
    std::stable_sort(m_sortedActor.begin(), m_sortedActor.end(),
                     [&](const auto* a, const auto* b) { return speed(a) > speed(b); });
    stepIndex = 0;
    return m_sortedActor.empty() ? StepType::None : StepType::CircleBegin;
}

// With three actors, stepIndex is 0 for the beginning, 1 to 3 for the turns and 4 for the end; the
// call after that raises circleIndex and starts at 0 again.
StepType BattleField::OnMoveNextStep() {
    // The round begins, each actor has his turn, the round ends.
    const auto turns = int32_t(m_sortedActor.size());
    if (++stepIndex <= turns) return StepType::ActorDispose;
    if (stepIndex == turns + 1) return StepType::CircleEnd;
    ++circleIndex;
    stepIndex = 0;
    return StepType::CircleBegin;
}

bool BattleField::RunStep(StepType step) {
    switch (step) {
        case StepType::CircleBegin:
            m_rules->STEP_RoundBeginPrepare();
            return m_rules->STEP_RoundBegin();
        case StepType::ActorDispose:
            if (BaseActorModel* actor = GetCurrentActiveActor()) m_rules->STEP_ActorDispose(*actor);
            return true;
        case StepType::CircleEnd:
            return m_rules->STEP_RoundEnd();
        case StepType::None:
            break;
    }
    return false;
}

BaseActorModel* BattleField::GetCurrentActiveActor() const {
    const int32_t place = stepIndex - 1;
    if (place >= 0 && place < int32_t(m_sortedActor.size())) return m_sortedActor[size_t(place)];
    engine::LogError(fmt::format("Out of range:{}", place));
    return nullptr;
}

// With A, B, C and B's turn, stepIndex is 2. If A falls it becomes 1, which is still B, and C
// follows. If B himself falls it becomes 1 too: C follows again, but until then
// GetCurrentActiveActor returns A.
void BattleField::RemoveActorFromSortList(const BaseActorModel& actor) {
    const auto found = std::find(m_sortedActor.begin(), m_sortedActor.end(), &actor);
    if (found == m_sortedActor.end()) return;
    if (found - m_sortedActor.begin() <= stepIndex - 1) --stepIndex;
    m_sortedActor.erase(found);
}

std::string BattleField::GetUserRoundContentInfo() const { return std::to_string(m_userFormations.size()); }

// Waves are shown from 1 and held at the last: with three waves, enemyRound 0 gives 1/3, and both
// 2 and 3 give 3/3.
std::string BattleField::GetEnemyRoundContentInfo() const {
    return fmt::format("{}/{}", std::min(enemyRound + 1, maxRound), maxRound);
}

}  // namespace game
