#include "account/cloud_backup.h"

#include "app/app_clock.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

class CloudBackupTest : public PlayerFixture {
  protected:
    CloudBackupTest() {
        EXPECT_TRUE(AppModels::LoadAppModel());
        SignIn();
        AppModels::appModel()->row.currentUserId = PLAYER;
        AppState::runningMode = AppRunningMode::NormalMode;
    }
    ~CloudBackupTest() override { AppState::runningMode = AppRunningMode::None; }
};

TEST_F(CloudBackupTest, IsMadeUnaskedOnlyWhereItCostsNothingAndNotTooOften) {
    model().BackupTimeServerUTC = AppClock::UtcNow();
    Keep();
    device.Advance(299);
    EXPECT_FALSE(CloudBackup::IsNeededUploadData());
    device.Advance(2);
    EXPECT_TRUE(CloudBackup::IsNeededUploadData());
    device.facts.reachability = engine::Reachability::MobileData;
    EXPECT_FALSE(CloudBackup::IsNeededUploadData());
}

TEST_F(CloudBackupTest, WhatWasPlayedOnAnotherPhoneComesWithTheNextLogin) {
    const bool& isFetched = AppModels::appModel()->row.needRetore;
    server.Refuse();
    CloudBackup::MemberUpdate(true);
    EXPECT_FALSE(isFetched);
    server.Refuse(APIManager::ErrorCode::SERVER_MEMBER_IS_NEWER);
    CloudBackup::MemberUpdate(true);
    EXPECT_TRUE(isFetched);
}

}  // namespace
}  // namespace game
