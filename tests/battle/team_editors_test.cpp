#include "battle/team/team_editors.h"

#include "battle/team/teams.h"
#include "player/user_model.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

using Status = FormationEditViewModel::SlotStatus;

class TeamEditorsTest : public PlayerFixture {
  protected:
    void SetUp() override {
        tables.Write("PBBattlePositionConfig",
                     "BattlePositionID,MinPlayerLevel\n1,1\n2,1\n3,99\n4,1\n5,1\n6,1\n");
        SignIn();
        Formation<std::string> team = Teams::AllocDefaultHeroFormation();
        team[1] = "somebody";
        model().heroFormation = team;
    }
};

TEST_F(TeamEditorsTest, ChangeACopyWherePlacesAreOpen) {
    FormationEditViewModel editor = player<TeamEditors>().GetPVEHeroFormationEditViewModel(0);
    EXPECT_EQ(editor.GetSlotStatus(0), Status::Addable);
    EXPECT_EQ(editor.GetSlotStatus(1), Status::Removable);
    EXPECT_EQ(editor.GetSlotStatus(2), Status::Locked);

    editor.Clear(1);
    editor.Set("another", 2);
    editor.Set("another", 3);
    EXPECT_EQ(editor.GetFormation()[1], "");
    EXPECT_EQ(editor.GetFormation()[2], "") << "he hasn't grown into it yet";
    EXPECT_EQ(editor.GetFormation()[3], "another");
    EXPECT_EQ((*model().heroFormation)[1], "somebody");
}

TEST_F(TeamEditorsTest, OpenAllPlacesOfTheTournament) {
    const FormationEditViewModel editor = player<TeamEditors>().GetTournamentFormationEditViewModel();
    for (int slot = 0; slot < 6; ++slot) EXPECT_NE(editor.GetSlotStatus(slot), Status::Locked);
}

}  // namespace
}  // namespace game
