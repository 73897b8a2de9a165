/*
 * Runs a stage fight from the first wave to the result. Waves are counted in enemyRound and teams
 * in currentHeroRound, and the two formation handlers read these counters, so a counter has to
 * move before they are called. When the monsters have fallen, the next wave comes, then the second
 * team if the stage has one, then the victory, which is saved and sent. When the player's side
 * falls, the defeat is sent at once.
 */
#include "battle/modes/pve_battle_model.h"

#include <fmt/format.h>

#include "battle/engine/commands/battle_commands.h"
#include "battle/modes/battle_results.h"
#include "levelmap/stage_progress.h"
#include "pets/pet_controller.h"
#include "player/flag_model.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/levelmap_config.pb.h"
#include "storage/column.h"
#include "storage/save_scope.h"

namespace game {

PVEBattleModel::PVEBattleModel(int32_t stageID) : BattleModel(BattleType::PVE, FindStageConfig(stageID)) {
    const UserModel& user = AppState::CurrentUserContext()->model();
    const PetController& petController = player<PetController>();
    isAuto = user.flagModel.isOpenAutoBattle;
    speedValue = user.flagModel.speedValue;
    maxRound = stageConfig->monsterround();
    // Both a count of waves and their packages are needed for a second team; with one of them
    // alone the stage stays at one team.
    if (stageConfig->team2monsterround() > 0 && !stageConfig->team2monsterpackageids().empty())
        maxHeroRound = 2;

    m_pets = petController.GetBattlePetFormationList(user.petFormation_PVE);
    m_bandPets = petController.GetBandablePetIds(m_pets);
    if (!user.PetModels.empty()) userPetId = player<PetController>().GetPerformPetId();
    petFormationDesc =
        fmt::format("{}/{}", m_pets.size(), petController.GetBattleEnableSlotCount(user.petFormation_PVE));
}

void PVEBattleModel::InitUserFormationHandle() {
    const UserModel& user = AppState::CurrentUserContext()->model();
    const auto& team = currentHeroRound == 0 ? user.heroFormation : user.heroFormation2;
    if (!team) return ClearSide(ActorGroup::User);
    EnterTeam(*team, [&](const HeroModel& hero, int32_t position) {
        return PetController::GetPetAttributeToHero(hero, position, m_pets, m_bandPets, ActorGroup::User);
    });
}

void PVEBattleModel::InitEnemyFormationHandle() {
    const auto& packages =
        currentHeroRound == 0 ? stageConfig->monsterpackageids() : stageConfig->team2monsterpackageids();
    EnterMonsters(Column(packages).Get(enemyRound), m_pets, m_bandPets);
}

void PVEBattleModel::EnemyFormationAllDieHandle() {
    // With three waves, enemyRound goes to 1 and 2 and brings the next wave each time; at 3 the
    // team's turn is over.
    if (++enemyRound < maxRound) return NextWave();
    // A sum over both teams, so it has to grow before the second team replaces the first on the
    // field.
    surviveCount += int32_t(UserFormations().size());
    if (++currentHeroRound < maxHeroRound) return SecondTeam();
    OnBattleWinFinish();
}

void PVEBattleModel::NextWave() {
    ++circleIndex;
    InitEnemyFormationHandle();
    Send(std::make_unique<NextBracketCommand>(EnemyFormations(), ActorGroup::Enemy));
    EnterField(ActorGroup::Enemy);
}

void PVEBattleModel::SecondTeam() {
    ++circleIndex;
    // Set before the formations are built, since InitEnemyFormationHandle finds its package by
    // enemyRound. circleIndex isn't reset: it goes on over both teams.
    enemyRound = 0;
    maxRound = stageConfig->team2monsterround();
    InitUserFormationHandle();
    InitEnemyFormationHandle();
    Send(std::make_unique<NextHeroRoundCommand>(UserFormations(), EnemyFormations()));
    EnterField(ActorGroup::User);
    EnterField(ActorGroup::Enemy);
}

// What the victory brings, what it costs and the stage itself are kept together, before anybody sees the
// result.
void PVEBattleModel::OnBattleWinFinish() {
    isFinish = true;
    const int32_t stageID = StageID();
    auto& progress = player<StageProgress>();
    std::unique_ptr<BattleFinishCommand> record;
    {
        const SaveScope scope(AppState::CurrentUserContext()->UserId());
        // Has to be asked before SetPassStage: after it the stage counts as passed and this could
        // no longer be true.
        isFinishChapter = progress.IsLastStageInGroup(stageID) && !progress.IsStagePassed(stageID);
        record = player<BattleResults>().BattleResultAccounts(stageID, true, type);
        progress.SetPassStage(stageID, record->m_starsCount, record->m_starIDs);
        progress.PayStageBattle(stageID);
        record->SaveData();
    }
    Send(std::move(record));
}

void PVEBattleModel::UserFormationAllDieHandle() {
    isFinish = true;
    Send(player<BattleResults>().BattleResultAccounts(StageID(), false, type));
}

}  // namespace game
