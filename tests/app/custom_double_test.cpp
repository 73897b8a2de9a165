#include "app/custom_double.h"

namespace game {
namespace {

constexpr double INFINITE = std::numeric_limits<double>::infinity();
constexpr double NO_NUMBER = std::numeric_limits<double>::quiet_NaN();

TEST(CustomDouble, CompactText) {
    const std::pair<double, const char*> CASES[] = {
        {0, "0"},
        {999.4, "999"},
        {999.5, "1000"},
        {1000, "1000"},
        {1000.4, "1K"},
        {1005, "1.01K"},
        {1234, "1.23K"},
        {1500, "1.50K"},
        {999'999, "1000K"},
        {1'000'000, "1000K"},
        {1'000'001, "1M"},
        {12'000'000, "12M"},
        {2.5e9, "2.50B"},
        {2e15, "2AA"},
        {-5000, "-5000"},
        {NO_NUMBER, "NaN"},
        {std::numeric_limits<double>::max(), "179.77DT"},
        {INFINITE, "InfinityDZ"},
    };
    for (const auto& [value, text] : CASES) EXPECT_EQ(CustomDouble(value).ToString(), text) << value;
}

TEST(CustomDouble, TextWithAFormat) {
    const std::tuple<double, bool, const char*> CASES[] = {
        {1.5, true, "1.5"},     {1, true, "1"},   {1.05, true, "1.05"}, {1500, true, "1.5K"},
        {1500, false, "1.50K"}, {10, true, "10"}, {1.25, true, "1.25"},
    };
    for (const auto& [value, autoPick, text] : CASES) {
        EXPECT_EQ(CustomDouble(value).ToString("{0:F2}", autoPick), text) << value;
    }
    EXPECT_EQ(CustomDouble(12345.6).ToStringFormat("N0"), "12,346");
    EXPECT_EQ(CustomDouble(2.25).ToStringFormat("f1"), "2.3");
}

TEST(CustomDouble, UnitsCountInLetters) {
    const std::pair<int, const char*> CASES[] = {{0, "None"}, {4, "T"},   {5, "AA"},  {6, "AB"},
                                                 {30, "AZ"},  {31, "BA"}, {108, "DZ"}};
    for (const auto& [unit, name] : CASES) EXPECT_EQ(ToNameString(CustomUnits(unit)), name);
}

TEST(CustomDouble, IntegersRoundHalvesToEvenAndStayInRange) {
    EXPECT_EQ(int64_t(CustomDouble(2.5)), 2);
    EXPECT_EQ(int64_t(CustomDouble(3.5)), 4);
    EXPECT_EQ(int32_t(CustomDouble(-2.5)), -2);
    EXPECT_EQ(int64_t(CustomDouble(1e19)), std::numeric_limits<int64_t>::max());
    EXPECT_EQ(int32_t(CustomDouble(2147483647.4)), 2147483647);
    EXPECT_EQ(int32_t(CustomDouble(-1e10)), std::numeric_limits<int32_t>::min());
    EXPECT_EQ(uint32_t(CustomDouble(-1)), 0u);
    EXPECT_EQ(int32_t(CustomDouble(NO_NUMBER)), 0);
}

TEST(CustomDouble, CalculatesAndComparesLikeADouble) {
    const CustomDouble five = 5;
    EXPECT_EQ(five / 0, CustomDouble(INFINITE));
    EXPECT_EQ(2 * five - 1.5, 8.5);
    EXPECT_TRUE(five < 6 && 4 < five && five != 4 && five >= 5.0f);
    const CustomDouble none = NO_NUMBER;
    EXPECT_FALSE(none == none);
    EXPECT_TRUE(none.Equals(none));
    EXPECT_EQ(none.CompareTo(five), 0);
    EXPECT_EQ(five.CompareTo(4), 1);
}

}  // namespace
}  // namespace game
