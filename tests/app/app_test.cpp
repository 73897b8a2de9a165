#include "app/app_clock.h"
#include "app/app_device.h"
#include "app/app_state.h"
#include "app/links.h"
#include "app/settings.h"
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "player/user_context.h"
#include "tests/player/recorded_dialogs.h"

namespace game {
namespace {

struct AppTest : testing::Test {
    AppTest() { AppClock::SetServerTime({}); }
    ~AppTest() override {
        AppClock::SetServerTime({});
        AppState::SetCurrentUserContext(nullptr);
    }
    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
};

TEST_F(AppTest, TimeFollowsTheServerOnceItIsKnown) {
    device.SetUtcTicks(DateTime(2021, 5, 1).Ticks());
    EXPECT_EQ(AppClock::UtcNow(), DateTime(2021, 5, 1));
    AppClock::SetServerTime(DateTime(2021, 3, 5, 23, 0, 0));
    device.Advance(5400);
    device.SetUtcTicks(DateTime(2030, 1, 1).Ticks());
    EXPECT_EQ(AppClock::UtcNow(), DateTime(2021, 3, 6, 0, 30, 0));
    EXPECT_EQ(AppClock::Today(), DateTime(2021, 3, 6));
    EXPECT_EQ(AppClock::FormatDateTimeToString(AppClock::UtcNow()), "2021-03-06T00:30:00.000");

    for (const auto& [development, timeCheat, year] :
         {std::tuple("on", "on", 2030), std::tuple("on", "off", 2021), std::tuple("off", "on", 2021)}) {
        Settings::Set("app.development", development);
        Settings::Set("app.timeCheat", timeCheat);
        EXPECT_EQ(AppClock::UtcNow().Year(), year) << development << ", " << timeCheat;
    }
    Settings::Reset();
}

TEST_F(AppTest, NamesTheLastTwoDays) {
    device.facts.timeZone = "Asia/Tokyo";
    device.SetUtcTicks(DateTime(2021, 3, 5, 20, 0, 0).Ticks());  // the sixth in Tokyo
    EXPECT_EQ(AppClock::GetDateFriendlyString(DateTime(2021, 3, 6)), "today");
    EXPECT_EQ(AppClock::GetDateFriendlyString(DateTime(2021, 3, 5, 23, 59, 0)), "yesterday");
    EXPECT_EQ(AppClock::GetDateFriendlyString(DateTime(2021, 3, 4)), "3/4/2021");
    device.facts.systemLanguage = "German";
    EXPECT_EQ(AppClock::GetDateFriendlyString(DateTime(2021, 3, 4)), "4.3.2021");
}

TEST_F(AppTest, KnowsTheShapeOfTheScreen) {
    const std::tuple<int, int, bool, bool> CASES[] = {{1000, 2200, true, false},
                                                      {755, 1000, false, true},
                                                      {1080, 1920, false, false},
                                                      {1000, 2000, false, false}};
    for (const auto& [width, height, isTall, isWide] : CASES) {
        device.facts.screenWidth = width;
        device.facts.screenHeight = height;
        EXPECT_EQ(AppDevice::IsIPhoneX(), isTall) << width << "x" << height;
        EXPECT_EQ(AppDevice::IsWideScreen(), isWide) << width << "x" << height;
    }
    device.facts.model = " iPad Pro";
    EXPECT_TRUE(AppDevice::IsIpad());
}

TEST_F(AppTest, NoLinkIsDead) {
    const RecordedDialogs dialogs;
    Settings::Set("links.privacy", "https://example.org/privacy");
    OpenLink("links.privacy");
    EXPECT_EQ(device.openedUrls, std::vector<std::string>{"https://example.org/privacy"});
    EXPECT_TRUE(dialogs.tips.empty());
    Settings::Set("links.privacy", "");
    OpenLink("links.privacy");
    EXPECT_EQ(device.openedUrls.size(), 1u);
    EXPECT_EQ(dialogs.tips.size(), 1u) << "still to come";
    Settings::Reset();
}

TEST_F(AppTest, HoldsTheSignedInPlayer) {
    engine::Engine engine;
    EXPECT_EQ(AppState::CurrentUserContext(), nullptr);
    AppState::SetCurrentUserContext(std::make_unique<UserContext>("4711"));
    EXPECT_EQ(AppState::CurrentUserContext()->UserId(), "4711");
}

}  // namespace
}  // namespace game
