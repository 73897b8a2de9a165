#include "engine/files/folder_lock.h"

#include <gtest/gtest.h>

#include <optional>

#include "tests/own_folder.h"

namespace engine {
namespace {

TEST(FolderLockTest, AFolderIsOnesOwnUntilHeEnds) {
    const OwnFolder own;
    std::optional<FolderLock> first(own.path / "new" / "data");
    EXPECT_TRUE(first->IsOurs());
    EXPECT_FALSE(FolderLock(own.path / "new" / "data").IsOurs());
    EXPECT_TRUE(FolderLock(own.path / "other").IsOurs());
    first.reset();
    EXPECT_TRUE(FolderLock(own.path / "new" / "data").IsOurs());
}

}  // namespace
}  // namespace engine
