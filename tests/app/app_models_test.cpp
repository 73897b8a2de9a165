#include "app/app_models.h"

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

}  // namespace
}  // namespace game
