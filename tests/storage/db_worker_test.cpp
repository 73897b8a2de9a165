#include "storage/db_worker.h"

#include "tests/storage/storage_fixture.h"
#include "tests/storage/stored_gear.h"

namespace game {
namespace {

using testing::HasSubstr;

class DBWorkerTest : public StorageFixture {};

TEST_F(DBWorkerTest, WritesInOrderBesideTheGamesOwnSaves) {
    {
        DBWorker worker;
        for (int i = 0; i < 50; ++i) {
            worker.EnqueueTask(PLAYER, [gears = std::vector{Gear("a", i)}](Database& file) {
                return file.Save<DBGearModel>(gears);
            });
            ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("b", i)));
        }
        worker.EnqueueTask("no/file", [](Database&) { return 0; });
        worker.EnqueueTask(PLAYER, [gears = std::vector{Gear("b")}](Database& file) {
            return file.Delete<DBGearModel>(gears);
        });
    }
    EXPECT_EQ(*DBController::QueryAll<DBGearModel>(PLAYER), (std::vector{Gear("a", 49)}));
    EXPECT_THAT(log, HasSubstr("in the background failed")) << "one failure doesn't end the rest";
}

}  // namespace
}  // namespace game
