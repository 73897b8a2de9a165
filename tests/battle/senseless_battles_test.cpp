#include <fmt/format.h>

#include "battles/fight.h"
#include "battles/senseless_battle.h"

namespace battles {
namespace {

// Stands for everything that happens in these battles, down to the last number. They know no table of the
// game, so only another rule changes it, or a new column of the rows that they make up. Whoever means that to
// happen writes the new one here.
constexpr const char* EVERYTHING_THAT_HAPPENS = "fcaf99d0bcf2c6ce";

// More of them: build/game/tools/battles --senseless --count 100000
TEST(Battles, EndWhateverTheTablesSayAndAlwaysGoAlike) {
    uint64_t checksum = 0;
    for (uint64_t seed = 1; seed <= 400; ++seed) {
        const Fight fight = Play(SenselessBattle(seed).Battle());
        ASSERT_EQ(fight.fault, "") << "seed " << seed;
        checksum = checksum * 31 + fight.checksum;
    }
    EXPECT_EQ(fmt::format("{:016x}", checksum), EVERYTHING_THAT_HAPPENS);
}

}  // namespace
}  // namespace battles
