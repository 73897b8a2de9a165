#include "heroes/initial_skill_bar.h"

namespace game {
namespace {

TEST(InitialSkillBar, IsStoredAsText) {
    InitialSkillBar bar(1);
    bar.Set(0, 1610101);
    bar.Set(1, 5);  // locked
    EXPECT_EQ(bar.ToBinary(), "SKILL_BAR\n1610101\n-1\n");
    EXPECT_EQ(InitialSkillBar::Parse(bar.ToBinary()), bar);
    EXPECT_EQ(InitialSkillBar::Parse("SKILL_BAR\r\n 1610101\r\n-1"), bar);
    EXPECT_EQ(InitialSkillBar::Parse("1610101,"), bar);
    for (const char* damaged : {"", "SKILL_BAR\n", "SKILL_BAR\n1\nx\n", "one,"})
        EXPECT_FALSE(InitialSkillBar::Parse(damaged)) << damaged;
}

TEST(InitialSkillBar, StarsOpenAndLockPlaces) {
    InitialSkillBar bar(2);
    bar.Set(0, 11);
    bar.Set(1, 12);
    bar.UnlockSlots(1);
    EXPECT_EQ(bar[0], 11);
    EXPECT_EQ(bar[1], InitialSkillBar::LOCKED);
    bar.UnlockSlots(2);
    EXPECT_EQ(bar[0], 11);
    EXPECT_EQ(bar[1], InitialSkillBar::EMPTY);
    EXPECT_EQ(bar.UnlockCount(), 2);
    EXPECT_FALSE(bar.CheckLocationPlaced(1));
    EXPECT_EQ(bar[-1], InitialSkillBar::LOCKED);
    EXPECT_EQ(bar[2], InitialSkillBar::LOCKED);
}

}  // namespace
}  // namespace game
