/*
 * Plays waves of monsters one after another against a row of hero teams. currentHeroRound and
 * enemyRound tell which team and wave are on the field; when a side falls, its number goes up and
 * the next one enters, while the other side fights on. Beating the last wave and losing the last
 * team both lead to OnBattleWinFinish, which settles the rewards for the waves beaten.
 */
#include "battle/modes/dark_rush_battle_model.h"

#include <fmt/format.h>

#include <algorithm>

#include "battle/engine/commands/battle_commands.h"
#include "battle/modes/battle_results.h"
#include "battle/team/user_actor_model.h"
#include "engine/base/log.h"
#include "heroes/hero_model.h"
#include "pets/pet_controller.h"
#include "player/flag_model.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/battle_config.pb.h"
#include "proto/darkrush_config.pb.h"
#include "proto/levelmap_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"

namespace game {
namespace {

using namespace Torvane::Game;

// Only the id and the map are filled in; the other fields keep their defaults.
std::shared_ptr<const BattleModel::StageConfig> MakeStage(const PBBlackStageConfig& row) {
    auto stage = std::make_shared<BattleModel::StageConfig>();
    stage->set_stageid(row.blackstageid());
    stage->set_stagemapresourceid(row.stagemapresourceid());
    return stage;
}

// An empty list is for everybody.
template <class Entries>
bool IsFor(const Entries& list, int32_t id) {
    return list.empty() || std::ranges::any_of(list, [id](const auto& entry) { return entry.value() == id; });
}

}  // namespace

// Needs a current user, whose flags and pets it reads. The base class is built before m_try, so
// the stage row is read before the try is moved.
DarkRushBattleModel::DarkRushBattleModel(Try darkRush)
    : BattleModel(BattleType::DarkRush, MakeStage(darkRush.stage)), m_try(std::move(darkRush)) {
    // Empty teams are dropped, or a round would bring on a side with nobody in it.
    std::erase_if(m_try.groups, [](const auto& team) { return team.Count() == 0; });
    ReadWaves();
    const UserModel& user = AppState::CurrentUserContext()->model();
    isAuto = user.flagModel.isOpenAutoBattle;
    // Set directly and not by ChangeSpeedValue, which would store it as the player's choice.
    speedValue = SpeedFlag::Double;

    auto& petController = player<PetController>();
    m_pets = petController.GetBattlePetFormationList(user.petFormation_DarkRush);
    m_bandPets = petController.GetBandablePetIds(m_pets);
    if (!user.PetModels.empty()) userPetId = petController.GetPerformPetId();
    petFormationDesc = fmt::format("{}/{}", m_pets.size(),
                                   petController.GetBattleEnableSlotCount(user.petFormation_DarkRush));
}

void DarkRushBattleModel::ReadWaves() {
    const PBBlackStageConfig& stage = m_try.stage;
    for (const auto* list :
         {&stage.monsterpackageid1(), &stage.monsterpackageid2(), &stage.monsterpackageid3(),
          &stage.monsterpackageid4(), &stage.monsterpackageid5(), &stage.monsterpackageid6(),
          &stage.monsterpackageid7(), &stage.monsterpackageid8(), &stage.monsterpackageid9(),
          &stage.monsterpackageid10()})
        for (const auto& entry : Column(*list)) m_waves.push_back(entry.value());
    maxRound = 0;
    for (const auto& entry : Column(stage.monsterpackagemember())) maxRound += entry.value();
    // The planned waves can't go beyond the packages there are: 5 and 10 planned with 12 packages
    // make 12.
    maxRound = std::min(maxRound, int32_t(m_waves.size()));
}

// --- who fights

void DarkRushBattleModel::InitUserFormationHandle() {
    if (currentHeroRound >= MaxHeroRound()) return ClearSide(ActorGroup::User);
    EnterTeam(m_try.groups[size_t(currentHeroRound)], [&](const HeroModel& hero, int32_t position) {
        return PetController::GetPetAttributeToHero(hero, position, m_pets, m_bandPets, ActorGroup::User);
    });
    GiveDarkBuffs(ActorGroup::User);
}

void DarkRushBattleModel::InitEnemyFormationHandle() {
    if (enemyRound >= int32_t(m_waves.size())) return ClearSide(ActorGroup::Enemy);
    EnterMonsters(m_waves[size_t(enemyRound)], m_pets, m_bandPets);
    GiveDarkBuffs(ActorGroup::Enemy);
}

void DarkRushBattleModel::GiveDarkBuffs(ActorGroup group) {
    if (!m_try.buff) return;
    const PBBlackBuffConfig& dark = *m_try.buff;
    const auto& buffs = group == ActorGroup::User ? dark.blackbuffparameterb() : dark.blackbuffparameterc();
    for (BaseActorModel* actor : FormationOf(group)) {
        const auto* hero = dynamic_cast<const UserActorModel*>(actor);
        // Heroes are picked by class and monsters by config id, each from a list of their own.
        if (!(hero ? IsFor(dark.blackbuffparametera(), hero->Hero().classTypeId())
                   : IsFor(dark.blackbuffparameterd(), actor->GetConfigID())))
            continue;
        for (const auto& entry : Column(buffs)) {
            if (const auto* row = GetConfig<PBBuffConfig>(entry.value()))
                actor->AddInitialBuff(*row);
            else
                engine::LogError(fmt::format("The dark buff gives the unknown buff {}", entry.value()));
        }
        // Comes after the buffs, so that the fighter's starting health takes them into account.
        actor->ResetCurrentHp();
    }
}

std::string DarkRushBattleModel::GetUserRoundContentInfo() const {
    // The number stays at the last team once all have fallen: with 3 teams, round 0 gives 1/3 and
    // round 3 still gives 3/3.
    return fmt::format("{}/{}", std::min(currentHeroRound + 1, MaxHeroRound()), MaxHeroRound());
}

std::string DarkRushBattleModel::GetEnemyRoundContentInfo() const {
    return fmt::format("{}/∞", enemyRound + 1);
}

// --- what follows

void DarkRushBattleModel::EnemyFormationAllDieHandle() {
    // Raised first, so enemyRound is also the number of waves beaten: after the 12th of 12 it is
    // 12, and the rush is over.
    if (++enemyRound >= maxRound) return OnBattleWinFinish();
    ++circleIndex;
    InitEnemyFormationHandle();
    // The new side is sent before EnterField, so it goes out ahead of whatever its entry sets off.
    Send(std::make_unique<NextBracketCommand>(EnemyFormations(), ActorGroup::Enemy));
    EnterField(ActorGroup::Enemy);
}

// The next team meets those who are still standing.
void DarkRushBattleModel::UserFormationAllDieHandle() {
    if (++currentHeroRound >= MaxHeroRound()) return OnBattleWinFinish();
    ++circleIndex;
    InitUserFormationHandle();
    Send(std::make_unique<NextBracketCommand>(UserFormations(), ActorGroup::User));
    EnterField(ActorGroup::User);
}

void DarkRushBattleModel::OnBattleWinFinish() {
    isFinish = true;
    std::unique_ptr<BattleFinishCommand> record;
    {
        // One scope spans the rewards, the call of finish and the saving, so that they are kept
        // together. The record is declared outside it because it is sent only once the scope has
        // closed.
        const SaveScope scope(AppState::CurrentUserContext()->UserId());
        record = player<BattleResults>().BattleFinishCommand_DarkRush(m_try.stage, m_try.historyRecord,
                                                                      m_try.triesToday, enemyRound);
        m_try.finish(enemyRound);
        record->SaveData();
    }
    Send(std::move(record));
}

// Giving up skips the settlement: no reward, no price and no call of finish. The record carries
// only the earlier best, with m_isVictory still false.
void DarkRushBattleModel::ForceQuitBattleHandle() {
    isFinish = true;
    auto record = std::make_unique<BattleFinishCommand>(type);
    record->historyRecord = m_try.historyRecord;
    Send(std::move(record));
}

}  // namespace game
