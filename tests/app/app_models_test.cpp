#include "app/app_models.h"

#include "app/app_clock.h"
#include "app/app_device.h"
#include "app/app_model.h"
#include "app/date_time_util.h"
#include "tests/storage/storage_fixture.h"

namespace game {
namespace {

class AppModelsTest : public StorageFixture {
  protected:
    // What a restart of the app does.
    static AppModel& Start() {
        DBController::CloseAppConnection();
        EXPECT_TRUE(AppModels::LoadAppModel());
        return *AppModels::appModel();
    }
};

TEST_F(AppModelsTest, FirstStartFillsWhatLaterOnesKeep) {
    device.facts.systemLanguage = "Japanese";
    device.facts.appVersion = "5.0.1";
    const int64_t installed = Start().row.installTimestamp;
    EXPECT_EQ(installed, int64_t(DateTimeUtil::ToUnixTimestamp(DateTime::UtcNow())));
    EXPECT_EQ(AppModels::appModel()->currentLanguageInfo(), LanguageInfo::Japanese);

    device.Advance(100);
    device.facts.systemLanguage = "English";
    device.facts.appVersion = "5.1.0";
    const AppModel& second = Start();
    EXPECT_EQ(second.row.installTimestamp, installed);
    EXPECT_EQ(second.currentLanguageInfo(), LanguageInfo::Japanese);
    EXPECT_EQ(second.row.dataAppVersion, "5.1.0");
}

TEST_F(AppModelsTest, OldSingleTokenBecomesOneMember) {
    Start().row.token = "secret";
    AppModels::appModel()->row.currentUserId = "player-0001";
    AppModels::SaveAppModel();
    Start();
    Start();
    ASSERT_EQ(AppModels::MemberModels().size(), 1u);
    EXPECT_EQ(AppModels::MemberModels()[0].serverID, "1");
    EXPECT_EQ(AppModels::MemberModels()[0].token, "secret");
}

TEST_F(AppModelsTest, UnsetLoginTimeReadsAsNever) {
    AppModel& model = Start();
    EXPECT_EQ(model.serverTimeUTCWhenLoginFinished(), DateTime());
    model.SetServerTimeUTCWhenLoginFinished(DateTime(2020, 5, 6, 7, 8, 9, DateTimeKind::Utc).AddSeconds(0.7));
    EXPECT_EQ(Start().serverTimeUTCWhenLoginFinished(), DateTime()) << "not saved yet";
}

TEST_F(AppModelsTest, CountsTheDaysSinceTheFirstLogin) {
    AppModel& model = Start();
    EXPECT_EQ(AppClock::InGameDays(), 0);
    const DateTime firstLogin(2021, 3, 5, 20, 0, 0);
    model.SetServerTimeUTCWhenLoginFinished(firstLogin.WithKind(DateTimeKind::Utc));
    const std::pair<double, int> CASES[] = {{0, 1}, {30, 1}, {60, 2}, {71.9, 2}};
    for (const auto& [hours, days] : CASES) {
        model.SetTimeUTC(firstLogin.AddHours(hours));
        EXPECT_EQ(AppClock::InGameDays(), days) << hours;
    }
    Start();
    EXPECT_EQ(AppClock::UtcNow(), DateTime::UtcNow()) << "a new start forgets the server's time";
}

TEST_F(AppModelsTest, TheInstallationKeepsItsId) {
    Start();
    const std::string uuid = AppDevice::uuid();
    EXPECT_THAT(uuid,
                testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
    AppModels::SaveAppModel();
    AppModels::ClearAppModel();
    EXPECT_NE(AppDevice::uuid(), uuid);
    Start();
    EXPECT_EQ(AppDevice::uuid(), uuid) << "clearing stores nothing";
}

}  // namespace
}  // namespace game
