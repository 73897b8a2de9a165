#include "battle/team/actor_factory.h"
#include "battles/hero_teams.h"
#include "battles/tables.h"
#include "battles/watched_fight.h"
#include "engine/base/virtual_device.h"

namespace battles {
namespace {

// What the field shows, and when, without its pictures.
// More of them: build/game/tools/battles --watch --count 10000
TEST(Battles, AreShownWholeAndInTime) {
    engine::VirtualDevice device;
    const engine::DeviceScope scope(device);
    UseTables("content/tables");
    const auto tables = game::ActorFactory::ReadBattleTables();
    for (uint64_t seed = 1; seed <= 300; ++seed) {
        engine::RandomDice dice(seed);
        HeroTeams teams(tables, dice, {});
        ASSERT_EQ(Watch(teams.Battle()).fault, "") << "seed " << seed;
    }
}

}  // namespace
}  // namespace battles
