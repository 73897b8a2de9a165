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

// SQLite calls it by many names: a table that can't be read any more is an ordinary error.
TEST_F(DamagedSaveTest, IsToldFromAPhoneThatHasNoRoom) {
    for (const int round : {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}) {
        ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("a")));
        DBController::DisposeUserConnection();
        const std::filesystem::path path = DBController::GetUserDBPath(PLAYER);
        const int size = int(std::filesystem::file_size(path));
        std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
        for (int i = 0; i < 40; ++i) {
            file.seekp(device.GetDice().Int(0, size));
            file.put(char(device.GetDice().Int(0, 256)));
        }
        file.close();
        const auto opened = DBController::GetUserDB(PLAYER);
        const engine::Result<void> whole = opened ? (*opened)->Check() : opened.GetError();
        ASSERT_FALSE(whole);
        EXPECT_TRUE(Database::IsDamage(whole.GetError())) << round << ": " << whole.GetError().code;
        ASSERT_TRUE(DBController::MoveUserDBAside(PLAYER));
    }
}

}  // namespace
}  // namespace game
