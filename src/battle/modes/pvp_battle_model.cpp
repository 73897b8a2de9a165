/*
 * Fights a tournament battle and settles it with the server. The fall of either side goes through
 * Finish and Submit, and the answer comes back as a message to one of the two listeners. A
 * success, or a failure that the rules take for an accident, ends in SendResult, which saves the
 * rewards and sends the finish command. Another failure sends a ReconnectCommand, whose alert
 * leads back to Submit. isFinish and m_isSettled guard this circle: no result before the end of
 * the fight, and one at most.
 */
#include "battle/modes/pvp_battle_model.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "battle/modes/battle_results.h"
#include "battle/team/user_actor_model.h"
#include "pets/pet_attrite_model_manager.h"
#include "pets/pet_controller.h"
#include "player/dialogs.h"
#include "player/flag_model.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/levelmap_config.pb.h"
#include "storage/save_scope.h"
#include "tournament/tournament_calls.h"
#include "tournament/tournament_rules.h"

namespace game {
namespace {

// The stage is made here, not looked up: it has its number, and the protobuf defaults in its other
// fields.
std::shared_ptr<const BattleModel::StageConfig> MakeStage() {
    auto stage = std::make_shared<BattleModel::StageConfig>();
    stage->set_stageid(PVPBattleModel::STAGE);
    return stage;
}

}  // namespace

PVPBattleModel::PVPBattleModel(TournamentPlayerModel user, TournamentPlayerModel enemy)
    : BattleModel(BattleType::PVP, MakeStage()), m_user(std::move(user)), m_enemy(std::move(enemy)) {
    const UserModel& owner = AppState::CurrentUserContext()->model();
    isAuto = true;
    speedValue = owner.flagModel.speedValue;
    userPetId = m_user.showPetId;
    enemyPetId = m_enemy.showPetId;
    petFormationDesc = fmt::format("{}/{}", m_user.GetPets().size(),
                                   player<PetController>().GetBattleEnableSlotCount(owner.petFormation_PVP));
    MessageCenter::AddListener(MessageType::Model_Tournament_SubmitResultSuccess,
                               MessageEvent::To<&PVPBattleModel::OnSubmitResultSuccess>(this));
    MessageCenter::AddListener(MessageType::Model_Tournament_SubmitResultFailed,
                               MessageEvent::To<&PVPBattleModel::OnSubmitResultFailed>(this));
}

// The listeners are bound to this object, so they have to be gone before it is.
PVPBattleModel::~PVPBattleModel() { MessageCenter::RemoveListener(this); }

// --- who fights

PetAttriteModelManager PVPBattleModel::PetsFor(const HeroModel& hero, int32_t position, const PublicTeam& own,
                                               const PublicTeam& other) {
    // The group is seen from the hero, not from the field: his own side's pets act as User and the
    // other side's as Enemy. For a hero of m_enemy, the pets of m_enemy are therefore passed as
    // User.
    PetAttriteModelManager effects = PetController::GetPetAttributeToHero(hero, position, own.GetPets(),
                                                                          own.relationPets, ActorGroup::User);
    effects.MergeData(PetController::GetPetAttributeToHero(hero, position, other.GetPets(),
                                                           other.relationPets, ActorGroup::Enemy));
    return effects;
}

void PVPBattleModel::InitUserFormationHandle() {
    const auto& team = AppState::CurrentUserContext()->model().tournamentHeroFormation;
    if (!team) return ClearSide(ActorGroup::User);
    EnterTeam(*team, [this](const HeroModel& hero, int32_t position) {
        return PetsFor(hero, position, m_user, m_enemy);
    });
}

void PVPBattleModel::InitEnemyFormationHandle() {
    ClearSide(ActorGroup::Enemy);
    // Positions count from 1 and slots from 0, so slot 0 stands in position 1. An empty slot
    // leaves its position free.
    for (int slot = 0; slot < m_enemy.heroFormation.Capacity(); ++slot) {
        const std::shared_ptr<HeroModel>& hero = m_enemy.heroFormation[slot];
        if (hero)
            UserActorModel::Add(*this, hero, slot + 1, ActorGroup::Enemy,
                                PetsFor(*hero, slot + 1, m_enemy, m_user));
    }
}

// --- the result

void PVPBattleModel::Finish(bool isVictory) {
    isFinish = true;
    Submit(isVictory);
}

void PVPBattleModel::Submit(bool isVictory) const {
    player<TournamentCalls>().RequestTournamentSubmitResult(m_user, m_enemy, isVictory);
}

void PVPBattleModel::OnSubmitResultSuccess(Message& message) {
    SendResult(message.Get<bool>("Result"), message.Get<int32_t>("ScoreChange"));
}

void PVPBattleModel::OnSubmitResultFailed(Message& message) {
    const bool isVictory = message.Get<bool>("Result");
    // Then it counts for nothing there, and the player gets his reward all the same.
    if (TournamentRules::HasAccidentWhenTournament(message.Get<int32_t>(Identifies::ERROR_CODE)))
        SendResult(isVictory, 0);
    else if (isFinish && !m_isSettled)
        Send(std::make_unique<ReconnectCommand>(isVictory));
}

void PVPBattleModel::SendResult(bool isVictory, int32_t scoreChange) {
    // The order of the two tests matters: an answer that comes before the end of the fight returns
    // before m_isSettled is touched. The other way round it would mark the battle as settled, and
    // the real result would be dropped.
    if (!isFinish || std::exchange(m_isSettled, true)) return;
    std::unique_ptr<BattleFinishCommand> record;
    {
        const SaveScope scope(AppState::CurrentUserContext()->UserId());
        record = player<BattleResults>().BattleResultAccounts(PVPBattleModel::STAGE, isVictory, type);
        record->SaveData();
    }
    record->m_tournamentPoint = scoreChange;
    Send(std::move(record));
}

void PVPBattleModel::ShowReconnectAlert(bool isVictory) {
    Dialogs::Current().Tell({.title = GetText("tournament.battleReconnect.title"),
                             .text = GetText("tournament.battleReconnect.desc"),
                             .button = GetText("rpg.common.OK"),
                             .action = [self = engine::Ref<PVPBattleModel>(this), isVictory] {
                                 // The dialog can outlast the battle, and a late answer can settle
                                 // it while the dialog is open; in both cases the button sends
                                 // nothing.
                                 if (self && !self->m_isSettled) self->Submit(isVictory);
                             }});
}

void ReconnectCommand::ShowReconnectAlert() const {
    // The cast gives null when there is no current battle or when it is of another kind; then no
    // alert is shown.
    if (auto* battle = dynamic_cast<PVPBattleModel*>(BattleModel::Current().get()))
        battle->ShowReconnectAlert(isVictory);
}

}  // namespace game
