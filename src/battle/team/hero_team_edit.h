#pragma once
#include <string>

#include "battle/team/formation_edit_view_model.h"

namespace game {

// A team of heroes while the player changes it: at most four, on whichever open places he likes.
class HeroTeamEdit {
  public:
    static constexpr int LARGEST_TEAM = 4;
    enum class Answer { Done, Locked, Full };

    explicit HeroTeamEdit(FormationEditViewModel team) : m_team(std::move(team)) { ShowFreePlaces(); }

    const FormationEditViewModel& Team() const { return m_team; }
    bool Contains(const std::string& heroId) const { return m_team.GetFormation().Contains(heroId); }

    // A touch on a place selects it, and whoever stands there leaves.
    Answer Touch(int slot);
    // Brings a hero to the selected place; whoever stood there leaves. False when he is in the team already
    // or there is no room for him.
    bool Place(const std::string& heroId);

  private:
    using Status = FormationEditViewModel::SlotStatus;

    // In a full team, places that are left over take nobody.
    void ShowFreePlaces();

    FormationEditViewModel m_team;
};

}  // namespace game
