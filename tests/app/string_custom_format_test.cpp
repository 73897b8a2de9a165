#include "app/string_custom_format.h"

#include "app/custom_double.h"

namespace game {
namespace {

using StringCustomFormat::CustomFormat;

TEST(StringCustomFormat, FillsPlaceholders) {
    EXPECT_EQ(CustomFormat("{@0:days} days left", 3), "3 days left");
    EXPECT_EQ(CustomFormat("{1} of {0}", 5, "two"), "two of 5");
    EXPECT_EQ(CustomFormat("{0:D2}:{1:D2}", 7, 5), "07:05");
    EXPECT_EQ(CustomFormat("<color=#ee6e24>{0:N1}%</color>", 12.25), "<color=#ee6e24>12.3%</color>");
    EXPECT_EQ(CustomFormat("{0} steps", CustomDouble(1500)), "1.50K steps");
    EXPECT_EQ(CustomFormat("{{0}} is {0}", std::string("it")), "{0} is it");
    EXPECT_EQ(CustomFormat("no placeholder"), "no placeholder");
}

TEST(StringCustomFormat, ShowsAFaultyTextAsItStands) {
    for (const char* text : {"{0", "0}", "{2} too many", "{0:Q}", "{x}", "{}", "{@12:word}", "{@0:two words}",
                             "{0 }", "{-1}", "{99999999999999999999999}", "{"}) {
        EXPECT_EQ(CustomFormat(text, 1, 2), text);
    }
}

}  // namespace
}  // namespace game
