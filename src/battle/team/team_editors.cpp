/*
 * Builds the editable picture of a team from the stored formations and takes the edited result
 * back. Each view model pairs the ids on the places with a status for each place, and the checks
 * for room and the automatic joining read that picture too, so they follow the same locks as the
 * editors. Stage teams are stored before the message about them goes out. Tournament teams are
 * only sent, heroes and pets together whichever half was edited. The badge on the team button asks
 * HasRoomInStageTeam and is refreshed after each stage save.
 */
#include "battle/team/team_editors.h"

#include <algorithm>

#include "app/badge_rule.h"
#include "app/message_center.h"
#include "battle/team/hero_team_edit.h"
#include "battle/team/teams.h"
#include "heroes/hero_model.h"
#include "pets/pet_formation_model.h"
#include "pets/pet_model.h"
#include "player/flag_model.h"
#include "player/stored_feature.h"
#include "player/user_model.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"

namespace game {
namespace {

using SlotStatus = FormationEditViewModel::SlotStatus;

SlotStatus StatusOf(const std::string& id) {
    return id.empty() ? SlotStatus::Addable : SlotStatus::Removable;
}

// Knows nothing of locks: an empty place comes out as Addable, and a caller with closed places
// overwrites them afterwards.
Formation<SlotStatus> StatusOfAll(const Formation<std::string>& team) {
    Formation<SlotStatus> status(team.Capacity());
    for (int slot = 0; slot < team.Capacity(); ++slot) status[slot] = StatusOf(team[slot]);
    return status;
}

// The lock is asked before the purchase, so a place that is both locked and unbought shows as
// Locked. Only an open and bought place depends on whether a pet stands there.
SlotStatus StatusOf(const PetFormationModel& place, int32_t playerLevel) {
    if (place.CheckLockState(playerLevel)) return SlotStatus::Locked;
    return place.purchasedState ? StatusOf(place.petId) : SlotStatus::NeedPurchase;
}

// An open place for one more hero, in the row that he needs or else in the other; -1 when there is none.
int FindFreeSlot(const FormationEditViewModel& team, bool isInFront) {
    constexpr int ROW = 3;
    // The team can be full while open places remain, because LARGEST_TEAM limits the heroes and
    // not the places.
    if (team.GetAllCount() >= HeroTeamEdit::LARGEST_TEAM) return -1;
    const int places = team.GetFormation().Capacity();
    for (int i = 0; i < places; ++i) {
        // With six places, a hero for the back tries 3, 4, 5 and then 0, 1, 2, while one for the
        // front tries 0 to 5 in order.
        const int slot = isInFront ? i : (i + ROW) % places;
        if (team.GetSlotStatus(slot) == SlotStatus::Addable) return slot;
    }
    return -1;
}

// The message carries no formation, unlike the one from Tell: the model already holds the new team
// when it goes out.
void TellSaved(MessageType saved) {
    MessageCenter::SendMessage(TypableMessage(saved));
    BadgeRule::Refresh(BadgeType::PVEPrepare_TeamButton);
}

}  // namespace

FormationEditViewModel TeamEditors::GetPVEHeroFormationEditViewModel(int group) const {
    const auto& stored = group == 0 ? model().heroFormation : model().heroFormation2;
    // This is a copy, so editing leaves the model alone until SaveHeroTeam. A team that was never
    // stored starts with its places empty.
    const Formation<std::string> team = stored.value_or(Teams::AllocDefaultHeroFormation());
    Formation<SlotStatus> status = StatusOfAll(team);
    // Position ids count from 1 and slots from 0, so position 5 locks slot 4. Locked also replaces
    // Removable where a hero already stands on such a place.
    for (const auto& row : GetAllConfigs<Torvane::Game::PBBattlePositionConfig>())
        if (model().UserLevel() < row.minplayerlevel())
            status.Set(SlotStatus::Locked, row.battlepositionid() - 1);
    return {team, status, BattleType::PVE};
}

FormationEditViewModel TeamEditors::GetTournamentFormationEditViewModel() const {
    const auto team = model().tournamentHeroFormation.value_or(Teams::AllocDefaultHeroFormation());
    return {team, StatusOfAll(team), BattleType::PVP};
}

FormationEditViewModel TeamEditors::GetPetFormationEditViewModel(BattleType battleType) const {
    // Every type other than PVP and DarkRush gets the pets of the stages.
    const auto& places = battleType == BattleType::PVP        ? model().petFormation_PVP
                         : battleType == BattleType::DarkRush ? model().petFormation_DarkRush
                                                              : model().petFormation_PVE;
    // Without a stored pet formation the picture has no places at all, unlike the hero teams,
    // which fall back to empty places.
    const int count = places ? places->Capacity() : 0;
    Formation<std::string> pets(count);
    Formation<SlotStatus> status(count);
    for (int slot = 0; slot < count; ++slot) {
        const auto& place = (*places)[slot];
        if (!place) continue;  // nobody can come here
        pets[slot] = place->petId;
        status[slot] = StatusOf(*place, model().UserLevel());
    }
    return {pets, status, battleType};
}

// ---------------------------------------------------------------------------------------------------- saving

void TeamEditors::SaveHeroTeam(const FormationEditViewModel& team, int group) {
    FlagModel& flags = model().flagModel;
    const bool isTournament = team.battleType == BattleType::PVP;
    const bool isWhole = team.GetAllCount() >= HeroTeamEdit::LARGEST_TEAM;
    {
        // The team and the flag are stored within one scope, and the braces end it before anybody
        // is told.
        const SaveScope scope(player().UserId());
        if (!isTournament) {
            (group == 0 ? model().heroFormation : model().heroFormation2) = team.GetFormation();
            STORED_TEAMS.save(model());
        }
        // The flag is only ever set here: a smaller team saved later leaves it true. For a
        // tournament team it is all that gets stored, as the formation itself only travels in the
        // message.
        if (isWhole) (isTournament ? flags.hasAdd4Hero_PVP : flags.hasAdd4Hero_PVE) = true;
        if (isWhole) STORED_FLAGS.save(model());
    }
    if (!isTournament) return TellSaved(MessageType::SaveHeroFormation);
    Tell(MessageType::SaveHeroFormation, team.GetFormation(),
         GetPetFormationEditViewModel(BattleType::PVP).GetFormation());
}

void TeamEditors::SavePetTeam(const FormationEditViewModel& team) {
    if (team.battleType == BattleType::PVP)
        return Tell(MessageType::SavePetFormation,
                    model().tournamentHeroFormation.value_or(Teams::AllocDefaultHeroFormation()),
                    team.GetFormation());
    // A reference, so that the new pets land in the model that STORED_PETS saves below.
    auto& places =
        team.battleType == BattleType::DarkRush ? model().petFormation_DarkRush : model().petFormation_PVE;
    // The stored places set the range, so the edited team must have at least as many; one from
    // GetPetFormationEditViewModel for the same battle type does. Places that are null are passed
    // over. Without a stored formation nothing changes, but the save and the message still follow.
    for (int slot = 0; places && slot < places->Capacity(); ++slot)
        if (const auto& place = (*places)[slot])
            place->SetPetId(team.GetFormation()[slot], model().UserLevel());
    STORED_PETS.save(model());
    TellSaved(MessageType::SavePetFormation);
}

// Leaves the model unchanged. The half that wasn't edited comes from the model, so the receiver
// gets a complete line-up.
void TeamEditors::Tell(MessageType saved, const Formation<std::string>& heroes,
                       const Formation<std::string>& pets) {
    MessageCenter::SendMessage(TypableMessage(saved)
                                   .Add("Formation", std::optional(heroes))
                                   .Add("PetFormation", std::optional(pets)));
}

bool TeamEditors::HasRoomInStageTeam() const {
    const auto hasRoom = [](const FormationEditViewModel& team, size_t owned, int most) {
        // An open place is of no use without somebody to fill it: a player who owns three heroes
        // and has placed all three has no room, however many places are free.
        if (team.GetAllCount() >= std::min(int(owned), most)) return false;
        for (int slot = 0; slot < team.GetFormation().Capacity(); ++slot)
            if (team.GetSlotStatus(slot) == SlotStatus::Addable) return true;
        return false;
    };
    const auto pets = GetPetFormationEditViewModel(BattleType::PVE);
    return hasRoom(GetPVEHeroFormationEditViewModel(0), model().OwnedHeros.size(),
                   HeroTeamEdit::LARGEST_TEAM) ||
           hasRoom(pets, model().PetModels.size(), pets.GetFormation().Capacity());
}

const HeroModel* TeamEditors::FindReserve() const {
    // Either row would do for this question, since FindFreeSlot searches the other one as well
    // before it gives up.
    if (FindFreeSlot(GetPVEHeroFormationEditViewModel(0), true) < 0) return nullptr;
    const HeroModel* reserve = nullptr;
    for (const auto& hero : model().OwnedHeros) {
        const auto isIn = [&](const auto& team) { return team && team->Contains(hero->id); };
        if (isIn(model().heroFormation) || isIn(model().heroFormation2)) continue;
        // At equal power the hero who comes first in OwnedHeros stays. The pointer returned is not
        // an owning one, so it is good only as long as the hero himself exists.
        if (!reserve || hero->Power() > reserve->Power()) reserve = hero.get();
    }
    return reserve;
}

void TeamEditors::LetJoin(const HeroModel& reserve) {
    constexpr int32_t CLOSE = 1;
    // Only a range of exactly 1 counts as close. A hero without a class config is sent to the
    // back.
    const bool isFighter = reserve.classConfig() && reserve.classConfig()->attackrange() == CLOSE;
    FormationEditViewModel team = GetPVEHeroFormationEditViewModel(0);
    const int slot = FindFreeSlot(team, isFighter);
    // With no place left, nothing is stored or told. Otherwise the team takes the same way as one
    // from the editor, with flag, message and badge.
    if (slot < 0) return;
    team.Set(reserve.id, slot);
    SaveHeroTeam(team, 0);
}

// The player is looked up at each call rather than held, so the rule answers for whoever is the
// player at that moment.
static const BadgeRule s_team(BadgeType::PVEPrepare_TeamButton,
                              [] { return player<TeamEditors>().HasRoomInStageTeam(); });

}  // namespace game
