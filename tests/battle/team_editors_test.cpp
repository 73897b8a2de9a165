#include "battle/team/team_editors.h"

#include "battle/team/hero_team_edit.h"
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
        Keep();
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

// Four are enough. What is left over then takes nobody, until somebody leaves.
TEST_F(TeamEditorsTest, LetFourHeroesInAtMost) {
    using Answer = HeroTeamEdit::Answer;
    HeroTeamEdit edit(player<TeamEditors>().GetPVEHeroFormationEditViewModel(0));
    EXPECT_EQ(edit.Touch(2), Answer::Locked);
    EXPECT_FALSE(edit.Place("somebody")) << "he is there already";
    for (const auto& [slot, hero] : {std::pair(0, "second"), {3, "third"}, {4, "fourth"}}) {
        EXPECT_EQ(edit.Touch(slot), Answer::Done);
        EXPECT_TRUE(edit.Place(hero));
    }
    EXPECT_EQ(edit.Touch(5), Answer::Full);
    EXPECT_TRUE(edit.Place("another")) << "in place of the one who was chosen last";
    EXPECT_FALSE(edit.Contains("fourth"));

    EXPECT_EQ(edit.Touch(1), Answer::Done);
    EXPECT_FALSE(edit.Contains("somebody")) << "a touch sends him away";
    EXPECT_EQ(edit.Touch(5), Answer::Done);
}

TEST_F(TeamEditorsTest, KeepStageTeams) {
    FormationEditViewModel team = player<TeamEditors>().GetPVEHeroFormationEditViewModel(1);
    team.Set("another", 0);
    player<TeamEditors>().SaveHeroTeam(team, 1);
    model().unlockedMaxDifficulty = 4;
    SaveUserModelOnly(model());
    SignIn();
    EXPECT_EQ((*model().heroFormation)[1], "somebody");
    EXPECT_EQ((*model().heroFormation2)[0], "another");
}

// The server has to agree first.
TEST_F(TeamEditorsTest, OnlyTellOfATournamentTeam) {
    const auto before = model().tournamentHeroFormation;
    FormationEditViewModel team = player<TeamEditors>().GetTournamentFormationEditViewModel();
    team.Set("another", 5);
    std::string told;
    const MessageEvent listener([&](Message& message) {
        told = message.Get<std::optional<Formation<std::string>>>("Formation").value()[5];
    });
    MessageCenter::AddListener(MessageType::SaveHeroFormation, listener);
    player<TeamEditors>().SaveHeroTeam(team, 0);
    EXPECT_EQ(told, "another");
    EXPECT_EQ(model().tournamentHeroFormation, before);
}

}  // namespace
}  // namespace game
