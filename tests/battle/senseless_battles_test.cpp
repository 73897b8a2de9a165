#include "battles/fight.h"
#include "battles/senseless_battle.h"

namespace battles {
namespace {

// More of them: build/game/tools/battles --senseless --count 100000
TEST(Battles, EndWhateverTheTablesSay) {
    for (uint64_t seed = 1; seed <= 300; ++seed) {
        SenselessBattle battle(seed);
        const Fight fight = Play(battle.Battle());
        ASSERT_EQ(fight.fault, "") << "seed " << seed;
        ASSERT_EQ(Play(SenselessBattle(seed).Battle()).checksum, fight.checksum) << "seed " << seed;
    }
}

}  // namespace
}  // namespace battles
