#include "account/cloud_backup.h"

#include "account/views/server_data_item_cell_view.h"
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

// By this the player chooses between two games of his.
TEST_F(CloudBackupTest, AGameIsAsFarAsItsLevelThenItsPower) {
    model().userLevel = 25;
    Keep();
    auto own = ServerDataItemCellViewModel::MakeOwn();
    EXPECT_EQ(own.userLevel, 25);
    own.power = 100;
    for (const auto& [level, power, isFurther] :
         {std::tuple(24, 200.0, true), {25, 99.0, true}, {25, 101.0, false}, {26, 0.0, false}}) {
        auto other = own;
        other.userLevel = level;
        other.power = power;
        EXPECT_EQ(own.HasComeFurtherThan(other), isFurther) << level;
    }
}

}  // namespace
}  // namespace game
