// Is the tournament fair for somebody who has only rivals to fight?
#include "battle/engine/battle_field.h"
#include "battle/team/actor_factory.h"
#include "battle/team/user_actor_model.h"
#include "battles/fight.h"
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "heroes/hero_model.h"
#include "pets/pet_attrite_model_manager.h"
#include "proto/heroes_records.pb.h"
#include "proto/tournament_records.pb.h"
#include "server/files.h"
#include "tests/server/server_fixture.h"

namespace server {
namespace {

using namespace marchlit::protobuf;
using User = Torvane::Game::PBServerTournamentUserModel;

class SeasonTest : public ServerTest {
  protected:
    void AddTeam(game::BattleField& battle, game::ActorGroup group, const User& user) {
        Torvane::Game::PBServerTournamentDataModel team;
        ASSERT_TRUE(team.ParseFromString(user.data()));
        for (const auto& record : team.heros()) {
            const auto hero = game::HeroModel::FromPublicData(record);
            ASSERT_TRUE(hero);
            game::UserActorModel::Add(battle, hero, std::stoi(record.position()), group, {});
        }
    }
    bool Wins(const User& user, const User& enemy) {
        game::BattleField battle(m_battleTables, m_battleDice);
        battle.isAuto = true;
        AddTeam(battle, game::ActorGroup::User, user);
        AddTeam(battle, game::ActorGroup::Enemy, enemy);
        return battles::Play(battle).winner == battles::Fight::Winner::User;
    }
    // Somebody's team, which a player of that level could have as well.
    User FindTeam(int level, int skip) {
        AdminAddBotsRequest rivals;
        EXPECT_TRUE(rivals.ParseFromString(
            ReadFile(CONTENT_FOLDER "/Server/AdminAddBotsRequest.bytes").value_or("")));
        Torvane::Game::PBServerTournamentDataModel team;
        for (const User& rival : rivals.bots())
            if (team.ParseFromString(rival.data()) && team.profile().userlevel() >= level && skip-- == 0)
                return rival;
        return {};
    }

    // Fights on some days of a season, and tells how it went.
    struct Season {
        int won = 0;
        int rank = 0;
    };
    Season Play(const User& team, int days, int fightsADay) {
        m_now = StartOfWeek(m_now + std::chrono::weeks(1)) + std::chrono::hours(9);
        Phone phone{fmt::format("phone {}", ++m_phones)};
        LogIn(phone);
        TournamentEnterRequest enter;
        *enter.mutable_self() = team;
        Season season;
        for (int day = 0; day < days; ++day, m_now += std::chrono::days(1)) {
            User opponent = Ask(phone, "tournament/enter", enter).data().tournamententer().opponent();
            for (int i = 0; i < fightsADay; ++i) {
                const bool isWon = Wins(team, opponent);
                TournamentSubmitResultRequest result;
                result.set_result(isWon ? "won" : "lost");
                Ask(phone, "tournament/battle");
                season.rank = Ask(phone, "tournament/submitResult", result)
                                  .data()
                                  .tournamentsubmitresult()
                                  .self()
                                  .rank();
                season.won += isWon;
                // Whoever has lost looks for somebody else: twenty times a day that is free.
                if (!isWon)
                    opponent = Ask(phone, "tournament/refreshOpponent")
                                   .data()
                                   .tournamentrefreshopponent()
                                   .opponent();
            }
        }
        return season;
    }

    int m_phones = 0;
    engine::VirtualDevice m_device;
    engine::DeviceScope m_scope{m_device};
    engine::Engine m_engine;
    engine::RandomDice m_battleDice{7};
    std::shared_ptr<const game::BattleTables> m_battleTables;
};

// More fights behind a switch: SEASON_FIGHTS=10
TEST_F(SeasonTest, PlayersOfAnyLevelWinMoreThanTheyLose) {
    m_device.facts.builtInFolder = CONTENT_FOLDER;
    m_battleTables = game::ActorFactory::ReadBattleTables();
    constexpr int PLAYERS = 4, DAYS = 6;
    const char* wanted = getenv("SEASON_FIGHTS");
    const int fightsADay = wanted ? atoi(wanted) : 4;
    int inUpperHalf = 0;
    for (const int level : {15, 40, 80}) {
        int won = 0;
        for (int player = 0; player < PLAYERS; ++player) {
            const Season season = Play(FindTeam(level, player * 4), DAYS, fightsADay);
            won += season.won;
            inUpperHalf += season.rank <= 15;
        }
        const int percent = 100 * won / (PLAYERS * DAYS * fightsADay);
        EXPECT_GE(percent, 40) << "at level " << level;
        EXPECT_LE(percent, 80) << "at level " << level;
    }
    EXPECT_GE(inUpperHalf, 5) << "of twelve players";
}

}  // namespace
}  // namespace server
