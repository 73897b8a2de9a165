#include "mail/views/forum.h"

#include "app/settings.h"
#include "settings/language_model.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

class ForumTest : public PlayerFixture {};

TEST_F(ForumTest, EachPlayerFindsHisCornerOfTheForum) {
    Settings::Set("links.forum", "https://forum.example");
    SignIn();
    const auto find = [this](const char* platform, LanguageInfo language, int32_t functionId) {
        device.facts.platform = platform;
        model().CurrentLanguage = std::make_shared<LanguageModel>(language);
        Keep();
        return Forum::GetForumUrl(functionId).substr(std::string("https://forum.example").size());
    };
    EXPECT_EQ(find("Android", LanguageInfo::Japanese, 2), "/t/android/13172");
    EXPECT_EQ(find("iOS", LanguageInfo::Japanese, 2), "/t/ios/13171");
    EXPECT_EQ(find("Android", LanguageInfo::German, 3), "/t/having-issue-tracking-steps-android/13159");
    EXPECT_EQ(find("iOS", LanguageInfo::German, 10), "/c/lanternvale/faq");
    EXPECT_EQ(find("Android", LanguageInfo::Japanese, 4), "/c/lanternvale") << "nobody knows that topic";
}

}  // namespace
}  // namespace game
