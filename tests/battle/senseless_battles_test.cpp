#include "battles/fight.h"
#include "battles/senseless_battle.h"

namespace battles {
namespace {

// More of them: build/game/tools/battles --senseless --count 100000
TEST(Battles, EndWhateverTheTablesSay) {
    for (uint64_t seed = 1; seed <= 200; ++seed) {
        const Fight fight = Play(SenselessBattle(seed).Battle());
        ASSERT_EQ(fight.fault, "") << "seed " << seed;
        if (seed % 20 != 0) continue;
        ASSERT_EQ(Play(SenselessBattle(seed).Battle()).checksum, fight.checksum) << "seed " << seed;
    }
}

}  // namespace
}  // namespace battles
