/*
 * Carries out touches and placements on the team, then opens or closes the empty places according
 * to its size. Taking one of four heroes away thus makes the closed places addable again.
 */
#include "battle/team/hero_team_edit.h"

namespace game {

HeroTeamEdit::Answer HeroTeamEdit::Touch(int slot) {
    const Status status = m_team.GetSlotStatus(slot);
    if (status == Status::Locked) return Answer::Locked;
    if (status == Status::Empty) return Answer::Full;
    if (status == Status::Removable) m_team.Clear(slot);
    m_team.SelectSlot(slot);
    ShowFreePlaces();
    return Answer::Done;
}

bool HeroTeamEdit::Place(const std::string& heroId) {
    // With nothing selected this is place 0, so a hero can be placed without a touch first.
    const int slot = m_team.GetFirstSelectedSlot();
    const Status status = m_team.GetSlotStatus(slot);
    if (Contains(heroId) || (status != Status::Addable && status != Status::Removable)) return false;
    m_team.Set(heroId, slot);
    ShowFreePlaces();
    return true;
}

void HeroTeamEdit::ShowFreePlaces() {
    if (m_team.GetAllCount() < LARGEST_TEAM)
        m_team.ReplaceAllSlotsStatus(Status::Empty, Status::Addable);
    else
        m_team.ReplaceAllSlotsStatus(Status::Addable, Status::Empty);
}

}  // namespace game
