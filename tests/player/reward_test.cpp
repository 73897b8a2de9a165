#include "player/reward.h"

#include <limits>

#include "player/bit_value_64.h"

namespace game {
namespace {

TEST(BitValue64, FlagsWrapAroundAndTheLastNeverReadsAsSet) {
    BitValue64 badges;
    badges.Set(3);
    EXPECT_EQ(badges.value, 8);
    EXPECT_TRUE(badges.IsSet(3) && badges.IsSet(67));
    badges.Clear(5);
    EXPECT_EQ(badges, BitValue64{8});
    badges.Clear(67);
    badges.Set(-1);
    EXPECT_EQ(badges.value, std::numeric_limits<int64_t>::min());
    EXPECT_FALSE(badges.IsSet(63));
}

TEST(CommonItemModel, ACopyHasNoWeight) {
    const CommonItemModel copy = CommonItemModel{1, 3, 20, 50}.Clone();
    EXPECT_EQ(std::tuple(copy.type, copy.id, copy.weight), std::tuple(1, 3, 0));
    EXPECT_EQ(copy.count, 20);
}

}  // namespace
}  // namespace game
