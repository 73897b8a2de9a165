#include "battle/team/public_team.h"
#include "heroes/hero_model.h"
#include "proto/heroes_records.pb.h"
#include "proto/messages.pb.h"
#include "proto/tournament_records.pb.h"
#include "server/files.h"
#include "tests/packed_content.h"

namespace server {
namespace {

using namespace Torvane::Game;

marchlit::protobuf::AdminAddBotsRequest ReadRivals() {
    marchlit::protobuf::AdminAddBotsRequest rivals;
    EXPECT_TRUE(
        rivals.ParseFromString(ReadFile(CONTENT_FOLDER "/Server/AdminAddBotsRequest.bytes").value_or("")));
    return rivals;
}

using RivalsTest = game::PackedContent;

TEST_F(RivalsTest, HaveTeamsAsPlayersOfTheirLevelHave) {
    const auto rivals = ReadRivals();
    ASSERT_EQ(rivals.bots_size(), 300);
    std::map<int, std::pair<double, int>> powers;  // by tens of levels
    for (const auto& rival : rivals.bots()) {
        PBServerTournamentDataModel data;
        ASSERT_TRUE(data.ParseFromString(rival.data()));
        EXPECT_FALSE(data.profile().useravatar().empty());
        const game::PublicTeam team(data);
        EXPECT_GE(team.heroFormation.Count(), 3) << rival.username();
        EXPECT_EQ(team.heroFormation.Count(), data.heros_size()) << rival.username();
        EXPECT_GE(team.GetPets().size(), 2u) << rival.username();
        EXPECT_GE(int(team.equipingRuneModels.size()), 2 * data.heros_size()) << rival.username();
        double power = 0;
        for (const auto& hero : team.heroFormation) {
            if (!hero) continue;
            power += hero->Power();
            EXPECT_GT(hero->GetInitialSkill(0), 0);
        }
        EXPECT_NEAR(power, rival.power(), 1 + power * 0.001)
            << "what others see isn't what he was told to have";
        auto& [sum, count] = powers[data.profile().userlevel() / 10];
        sum += power;
        ++count;
    }
    double last = 0;
    for (const auto& [level, power] : powers) {
        EXPECT_GT(power.first / power.second, last) << "around level " << level * 10;
        last = power.first / power.second;
    }
}

}  // namespace
}  // namespace server
