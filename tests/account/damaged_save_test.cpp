#include <fstream>

#include "app/app_context.h"
#include "app/app_model.h"
#include "tests/storage/storage_fixture.h"

namespace game {
namespace {

class DamagedSaveTest : public StorageFixture {};

// Only then does the login ask the server for what the player had.
TEST_F(DamagedSaveTest, IsNoticedWhereverTheDamageIs) {
    ASSERT_TRUE(AppContext::LoadAppModel());
    AppContext::appModel()->row.currentUserId = PLAYER;
    EXPECT_FALSE(AppContext::IsUserDBDamaged()) << "there is no file yet";
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("a")));
    DBController::DisposeUserConnection();
    EXPECT_FALSE(AppContext::IsUserDBDamaged());
    DBController::DisposeUserConnection();

    const std::filesystem::path path = DBController::GetUserDBPath(PLAYER);
    std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
    file.seekp(int64_t(std::filesystem::file_size(path)) - 500);
    file << "DAMAGE";
    file.close();
    EXPECT_TRUE(AppContext::IsUserDBDamaged());
}

}  // namespace
}  // namespace game
