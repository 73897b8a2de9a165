#include "app/number_format.h"

#include <limits>

namespace game {
namespace {

struct NumberCase {
    double value;
    const char* format;
    const char* text;
};

TEST(NumberFormat, RoundsHalvesOfFifteenDigitsAwayFromZero) {
    const NumberCase CASES[] = {
        {12.345, "F2", "12.35"},
        {2.675, "F2", "2.68"},
        {-2.675, "f2", "-2.68"},
        {1.005, "F2", "1.01"},
        {999.5, "F0", "1000"},
        {0.5, "F0", "1"},
        {-0.4, "F0", "0"},
        {0.49999999999999994, "F0", "1"},
        {0, "F2", "0.00"},
        {0.001, "F1", "0.0"},
        {0.05, "F1", "0.1"},
        {12345, "N0", "12,345"},
        {999999.95, "N1", "1,000,000.0"},
        {-1234567, "N0", "-1,234,567"},
        {100, "N0", "100"},
        {1e21, "N0", "1,000,000,000,000,000,000,000"},
        {0.75, "P0", "75%"},
        {2.0 / 3, "P0", "67%"},
        {12, "P1", "1,200.0%"},
        {7, "D2", "07"},
        {-7, "D3", "-007"},
        {1.5, "", "1.5"},
        {1e15, "", "1E+15"},
        {0.1 + 0.2, "", "0.3"},
        {1.5e-7, "", "1.5E-07"},
        {std::numeric_limits<double>::quiet_NaN(), "F0", "NaN"},
        {-std::numeric_limits<double>::infinity(), "F2", "-Infinity"},
    };
    for (const NumberCase& c : CASES)
        EXPECT_EQ(FormatNumber(c.value, c.format), c.text) << c.value << c.format;
}

TEST(NumberFormat, EveryKindOfNumberKeepsItsOwnDigits) {
    EXPECT_EQ(FormatNumber(0.1225f * 100, "N1"), "12.3");
    EXPECT_EQ(FormatNumber(0.1f, ""), "0.1");
    EXPECT_EQ(FormatNumber(std::numeric_limits<int64_t>::min(), "N0"), "-9,223,372,036,854,775,808");
    EXPECT_EQ(FormatNumber(int64_t(7), "D2"), "07");
    EXPECT_EQ(FormatNumber(int64_t(0), ""), "0");
    EXPECT_EQ(FormatNumber(int64_t(1200), "F1"), "1200.0");
}

TEST(NumberFormat, UnknownFormatsGiveNothing) {
    for (const char* format : {"Q2", "F2x", "F-1", "F100", "0.00", "F99999999999"}) {
        EXPECT_EQ(FormatNumber(1.5, format), std::nullopt) << format;
    }
}

}  // namespace
}  // namespace game
