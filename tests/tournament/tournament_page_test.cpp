#include "app/message_center.h"
#include "engine/ui/text.h"
#include "tests/heroes/heroes_fixture.h"
#include "tests/ui/pages_fixture.h"
#include "tournament/page_paths.h"
#include "tournament/season_models.h"
#include "tournament/tournament_identifies.h"
#include "tournament/tournament_model.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"

namespace game {
namespace {

using Id = TournamentIdentifies;

class TournamentPageTest : public PagesFixture<HeroesFixture> {
  protected:
    void Open() {
        self.rank = -1;
        self.score = 1000;
        ItemMap params;
        params.Set(Id::SELF_ID, self);
        params.Set(Id::ENEMY_ID, TournamentPlayerModel());
        params.Set(Id::SEASON_INFO_ID, TournamentSeasonConfigModel());
        page.Open(params);
        ASSERT_TRUE(page.IsOpen());
    }
    std::string Read(const std::string& info) const {
        return page.Read("content/pvp/playerInfo/" + info + "/count");
    }
    static void Fail(int32_t errorCode) {
        MessageCenter::SendMessage(
            TypableMessage(MessageType::Model_Tournament_GetRecordsFailed).Add("errorCode", errorCode));
    }

    const PageOnScreen page{engine, PagePaths::Tournament};
    TournamentPlayerModel self;
};

TEST_F(TournamentPageTest, TellsHowThePlayerStands) {
    struct Case {
        int won, lost;
        const char* share;
    };
    Open();
    EXPECT_EQ(Read("rankInfo"), "—") << "before his first fight";
    for (const Case& each : {Case{0, 0, "100%"}, Case{0, 2, "0%"}, Case{3, 1, "75%"}, Case{1, 7, "13%"}}) {
        model().tournamentModel->victoryCount = each.won;
        model().tournamentModel->defeatCount = each.lost;
        Keep();
        self.rank = 7;
        self.score = 1025;
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_Tournament_SubmitResultSuccess)
                                       .Add(Id::SELF_ID, self)
                                       .Add(Id::ENEMY_ID, TournamentPlayerModel()));
        EXPECT_EQ(Read("winPercentInfo"), each.share);
    }
    EXPECT_EQ(Read("rankInfo"), "7");
    EXPECT_EQ(Read("scoreInfo"), "1025");
}

TEST_F(TournamentPageTest, ClosesWithItsBoxesOnlyWhenTheSeasonIsVoid) {
    Open();
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Tournament_GetRecordsSuccess)
                                   .Add(Id::RECORDS_ID, std::vector<TournamentRecordModel>()));
    const std::string log = AlertTagIdentifies::TOURNAMENT_BATTLE_LOG;
    ASSERT_TRUE(BaseAlert::IsAlertOpen(log));
    Fail(6005);
    EXPECT_TRUE(page.IsOpen());
    EXPECT_TRUE(BaseAlert::IsAlertOpen(log));
    Fail(6002);
    EXPECT_FALSE(page.IsOpen());
    EXPECT_FALSE(BaseAlert::IsAlertOpen(log));
}

}  // namespace
}  // namespace game
