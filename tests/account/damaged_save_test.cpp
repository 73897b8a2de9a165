#include <fstream>

#include "account/member_login.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "tests/storage/storage_fixture.h"
#include "tests/storage/stored_gear.h"

namespace game {
namespace {

class DamagedSaveTest : public StorageFixture {};

// Only then does the login ask the server for what the player had.
TEST_F(DamagedSaveTest, IsNoticedWhereverTheDamageIs) {
    ASSERT_TRUE(AppModels::LoadAppModel());
    AppModels::appModel()->row.currentUserId = PLAYER;
    EXPECT_FALSE(MemberLogins::IsUserDBDamaged()) << "there is no file yet";
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("a")));
    DBController::DisposeUserConnection();
    EXPECT_FALSE(MemberLogins::IsUserDBDamaged());
    DBController::DisposeUserConnection();

    const std::filesystem::path path = DBController::GetUserDBPath(PLAYER);
    std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
    file.seekp(int64_t(std::filesystem::file_size(path)) - 500);
    file << "DAMAGE";
    file.close();
    EXPECT_TRUE(MemberLogins::IsUserDBDamaged());
}

}  // namespace
}  // namespace game
