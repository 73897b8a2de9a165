#pragma once
#include "app/message_type.h"
#include "battle/team/formation_edit_view_model.h"
#include "player/user_context.h"

namespace game {

struct HeroModel;

// What the editors of the player's teams begin and end with. Which places are open stands in
// PBBattlePositionConfig and PBPetFieldConfig.
class TeamEditors : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // A stage team: the first for 0, else the second.
    FormationEditViewModel GetPVEHeroFormationEditViewModel(int group) const;
    // All places of the tournament are open.
    FormationEditViewModel GetTournamentFormationEditViewModel() const;
    // PVE, PVP or DarkRush.
    FormationEditViewModel GetPetFormationEditViewModel(BattleType battleType) const;

    // Puts an edited team back, and tells others of it. Teams of the tournament are only told: they change
    // when the server has agreed.
    void SaveHeroTeam(const FormationEditViewModel& team, int group);
    void SavePetTeam(const FormationEditViewModel& team);

    // Whether somebody could still join the first team of stages: a hero or a pet.
    bool HasRoomInStageTeam() const;
    // The strongest hero without a team, if the first one of stages has room for him.
    const HeroModel* FindReserve() const;
    // Lets him join it: who strikes at close quarters in front, if there is a place, everybody else behind.
    void LetJoin(const HeroModel& reserve);

  private:
    void Tell(MessageType saved, const Formation<std::string>& heroes, const Formation<std::string>& pets);
};

}  // namespace game
