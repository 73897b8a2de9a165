#include "tests/run_and_kill.h"
#include "tests/server/server_fixture.h"

namespace server {
namespace {

using namespace marchlit::protobuf;
using namespace std::chrono;
using User = Torvane::Game::PBServerTournamentUserModel;

class TournamentTest : public ServerTest {
  protected:
    TournamentTest() {
        LogIn(phone);
        SetLevel(phone, 40);
    }
    TournamentEnterResponseData Enter(const Phone& player, int power = 9000) {
        TournamentEnterRequest request;
        request.mutable_self()->set_power(power);
        request.mutable_self()->set_max_power(power);
        request.mutable_self()->set_data("the team of " + player.deviceId);
        request.mutable_self()->set_gameid(player.playerId);
        const auto response = Ask(player, "tournament/enter", request);
        EXPECT_TRUE(response.issuccess()) << response.errormessage();
        return response.data().tournamententer();
    }
    // As the phone does it, which knows the score before the fight and whom it has fought.
    Response Submit(const Phone& player, const char* result, int scoreBefore = 0,
                    const std::string& opponent = "") {
        TournamentSubmitResultRequest request;
        request.set_result(result);
        request.mutable_attacker()->set_score(scoreBefore);
        request.mutable_defender()->set__id(opponent);
        return Ask(player, "tournament/submitResult", request);
    }
    // A whole fight; returns the new score.
    int Fight(const Phone& player, const char* result) {
        EXPECT_TRUE(Ask(player, "tournament/battle").issuccess());
        return Submit(player, result).data().tournamentsubmitresult().self().score();
    }

    Phone phone{"phone"};
};

TEST_F(TournamentTest, ASeasonIsAWeekAndItsLeaguesHaveNoGaps) {
    const auto reply = Enter(phone);
    EXPECT_EQ(reply.config().starttime(), "2026-03-02T00:00:00.000Z") << "a Monday";
    EXPECT_EQ(reply.config().endtime(), "2026-03-09T00:00:00.000Z");
    ASSERT_EQ(reply.config().brackets_size(), 10);
    EXPECT_EQ(reply.config().brackets(0).bracketid(), "S");
    EXPECT_EQ(reply.config().brackets(9).startpower(), 0);
    for (int i = 0; i < 9; ++i)
        EXPECT_EQ(reply.config().brackets(i).startpower(), reply.config().brackets(i + 1).endpower() + 1)
            << i;
    EXPECT_EQ(reply.self().rank(), -1) << "nobody has a rank before his first fight";
    EXPECT_EQ(reply.self().score(), 1000);
    EXPECT_EQ(reply.opponent().bracketid(), reply.self().bracketid());
    Torvane::Game::PBServerTournamentDataModel team;
    EXPECT_TRUE(team.ParseFromString(reply.opponent().data()));
    EXPECT_GT(team.heros_size(), 2);
}

TEST_F(TournamentTest, AResultCountsOnceForEachFight) {
    const std::string opponent = Enter(phone).opponent()._id();
    EXPECT_EQ(Submit(phone, "won").data().tournamentsubmitresult().self().score(), 1000)
        << "there was no fight";
    EXPECT_EQ(Fight(phone, "won"), 1025);
    const std::string lost = Submit(phone, "won").SerializeAsString();
    Restart();
    EXPECT_EQ(Submit(phone, "won").SerializeAsString(), lost) << "sent again after a lost answer";
    EXPECT_EQ(Fight(phone, "lost"), 1000);
    EXPECT_FALSE(Submit(phone, "perhaps").issuccess());

    const auto records = Ask(phone, "tournament/getRecords").data().tournamentgetrecords().records();
    ASSERT_EQ(records.size(), 2);
    EXPECT_EQ(records[0].attackscorechange(), -25);
    EXPECT_EQ(records[1].attackscorechange(), 25);
    EXPECT_EQ(records[1].defender()._id(), opponent);
    EXPECT_EQ(records[1].attacker()._id(), Enter(phone).self()._id());
}

TEST_F(TournamentTest, ALateCopyOfAResultIsntTheNextFights) {
    const std::string first = Enter(phone).opponent()._id();
    Ask(phone, "tournament/battle");
    Submit(phone, "won", 1000, first);
    Ask(phone, "tournament/battle");
    EXPECT_EQ(Submit(phone, "won", 1000, first).data().tournamentsubmitresult().self().score(), 1025);
    EXPECT_EQ(Submit(phone, "lost", 1025, first).data().tournamentsubmitresult().self().score(), 1000);
}

TEST_F(TournamentTest, AFightAfterALostRefreshIsAgainstWhomThePhoneKnows) {
    const std::string known = Enter(phone).opponent()._id();
    Ask(phone, "tournament/refreshOpponent");
    Ask(phone, "tournament/battle");
    EXPECT_NE(Submit(phone, "lost", 1000, known).data().tournamentsubmitresult().opponent()._id(), known);
    const auto records = Ask(phone, "tournament/getRecords").data().tournamentgetrecords().records();
    ASSERT_EQ(records.size(), 1);
    EXPECT_EQ(records[0].defender()._id(), known);
}

TEST_F(TournamentTest, KilledAtAnyMomentTheServerKnowsWholeFights) {
    Enter(phone);
    engine::RandomDice dice(1);
    int score = 1000;
    for (int round = 0; round < 12; ++round) {
        game::RunAndKill(dice, [&](int) { Fight(phone, "won"); });
        Restart();
        const int now = Enter(phone).self().score();
        ASSERT_GE(now, score) << "a fight that was there has gone";
        const auto reply = Ask(phone, "tournament/getRecords").data().tournamentgetrecords();
        EXPECT_EQ(reply.records_size(), std::min((now - 1000) / 25, 50));
        score = now;
    }
    EXPECT_GT(score, 1300) << "hardly anybody has fought";
}

TEST_F(TournamentTest, ARefreshBringsAnotherOpponentOfLikePower) {
    const auto entered = Enter(phone);
    const int band = entered.opponent().power();
    for (int i = 0; i < 10; ++i) {
        const std::string last = Enter(phone).opponent()._id();
        const auto next =
            Ask(phone, "tournament/refreshOpponent").data().tournamentrefreshopponent().opponent();
        EXPECT_NE(next._id(), last);
        EXPECT_NEAR(next.power(), band, band * 0.5);
    }
}

// A league ranks the same people for a week, in which heroes may grow by half.
TEST_F(TournamentTest, WhoeverOutgrowsHisLeagueMeetsStrongerOnes) {
    const auto entered = Enter(phone, 30'000);
    const auto grown = Enter(phone, 60'000);
    EXPECT_EQ(grown.self().bracketid(), entered.self().bracketid());
    for (int i = 0; i < 10; ++i)
        EXPECT_GT(
            Ask(phone, "tournament/refreshOpponent").data().tournamentrefreshopponent().opponent().power(),
            45'000);
}

// Newcomers come with 12,000 to 20,000 power, and power alone doesn't say how well a team fights: whom
// somebody meets follows soon from how he does.
TEST_F(TournamentTest, WhoeverWinsOrLosesOftenSoonMeetsOthers) {
    const auto getMeanOpponent = [&] {
        double sum = 0;
        constexpr int DRAWS = 20;
        for (int i = 0; i < DRAWS; ++i)
            sum += Ask(phone, "tournament/refreshOpponent")
                       .data()
                       .tournamentrefreshopponent()
                       .opponent()
                       .power();
        return sum / DRAWS;
    };
    for (const int power : {12500, 14000, 16000, 20000}) {
        SCOPED_TRACE(power);
        Enter(phone, power);
        EXPECT_NEAR(getMeanOpponent(), power * 0.88, power * 0.12) << "at first";
        for (int i = 0; i < 15; ++i) Fight(phone, "won");
        EXPECT_GT(getMeanOpponent(), power * 0.96);
        for (int i = 0; i < 20; ++i) Fight(phone, "lost");
        EXPECT_LT(getMeanOpponent(), power * 0.97);
        for (int i = 0; i < 5; ++i) Fight(phone, "won");
    }
}

TEST_F(TournamentTest, TheEndBringsALetterAChampionAndANewSeason) {
    Enter(phone);
    for (int i = 0; i < 70; ++i) Fight(phone, "won");
    EXPECT_EQ(Ask(phone, "tournament/getCurrentRankingsOwnBracket")
                  .data()
                  .tournamentgetcurrentrankingsownbracket()
                  .rank(),
              1);
    m_now = ToTime("2026-03-09T00:00:01Z");
    for (const char* path : {"tournament/battle", "tournament/refreshOpponent", "tournament/changeTeam"})
        EXPECT_EQ(Ask(phone, path).errorcode(), 6001) << path << ": the season has ended";
    Restart();
    for (int i = 0; i < 2; ++i) {
        const auto letters = GetLetters(phone, "Tournament");
        ASSERT_EQ(letters.size(), 1u);
        EXPECT_GT(letters[0].rewards_size(), 0);
    }
    const auto entered = Enter(phone);
    EXPECT_EQ(entered.self().score(), 1000);
    EXPECT_EQ(entered.self().rank(), -1);
    TournamentGetPastRankingsRequest past;
    past.set_page(1);
    const auto champions = Ask(phone, "tournament/getPastRankings", past).data().tournamentgetpastrankings();
    ASSERT_EQ(champions.rankings_size(), 10);
    EXPECT_EQ(champions.rankings(0)._id(), entered.self()._id());
    EXPECT_EQ(std::stoi(champions.rankings(0).seasonid()), std::stoi(entered.config().seasonid()) - 1);
    EXPECT_FALSE(champions.rankings(1).data().empty()) << "his name is in it";
}

TEST_F(TournamentTest, RankingsArePagedAndInOrder) {
    Enter(phone);
    std::set<std::string> everybody;
    int last = 1'000'000, rank = 0;
    for (int page = 1; page <= 3; ++page) {
        TournamentGetCurrentRankingsOtherBracketRequest request;
        request.set_bracketid("C");
        request.set_page(page);
        const auto reply = Ask(phone, "tournament/getCurrentRankingsOtherBracket", request)
                               .data()
                               .tournamentgetcurrentrankingsotherbracket();
        EXPECT_EQ(reply.totalrankings(), 30);
        for (const auto& user : reply.rankings()) {
            EXPECT_LE(user.score(), last);
            EXPECT_EQ(user.rank(), ++rank);
            EXPECT_EQ(user.seasonid(), "") << "it would be shown in place of the rank";
            last = user.score();
            everybody.insert(user._id());
        }
    }
    EXPECT_EQ(everybody.size(), 30u);
}

TEST_F(TournamentTest, OthersAttackWhileThePlayerIsAway) {
    Enter(phone);
    m_now += days(3);
    const auto entered = Enter(phone);
    const auto records = Ask(phone, "tournament/getRecords").data().tournamentgetrecords().records();
    EXPECT_GE(records.size(), 6);
    EXPECT_LE(records.size(), 12);
    int score = 1000;
    for (const auto& record : records) {
        EXPECT_EQ(record.defender()._id(), entered.self()._id());
        score += record.defenderscorechange();
    }
    EXPECT_EQ(entered.self().score(), score);
}

TEST_F(TournamentTest, MembersMeetWithTheTeamsThatTheySentLast) {
    Phone tablet{"tablet"};
    LogIn(tablet);
    SetLevel(tablet, 40);
    Enter(phone);
    const std::string id = Enter(tablet).self()._id();
    // Nobody is closer in power, so he comes soon.
    User opponent;
    for (int i = 0; i < 100 && opponent._id() != id; ++i)
        opponent = Ask(phone, "tournament/refreshOpponent").data().tournamentrefreshopponent().opponent();
    ASSERT_EQ(opponent._id(), id);
    EXPECT_EQ(opponent.data(), "the team of tablet");
    EXPECT_EQ(opponent.gameid(), "") << "he signs in with it";
    EXPECT_EQ(Fight(phone, "won"), 1025);
    EXPECT_EQ(Enter(tablet).self().score(), 975) << "he hears of it when he enters";
}

}  // namespace
}  // namespace server
