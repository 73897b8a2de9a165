#include "engine/files/preferences.h"

#include <sys/syscall.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/base/virtual_device.h"
#include "engine/files/whole_file.h"
#include "tests/own_folder.h"

namespace {

std::vector<std::string> s_flushed;  // the files whose bytes the system was told to put on the disk

}  // namespace

// Called in the place of the system's own, which does the work.
extern "C" int fsync(int file) {
    s_flushed.push_back(std::filesystem::read_symlink(fmt::format("/proc/self/fd/{}", file)).filename());
    return int(syscall(SYS_fsync, file));
}

namespace engine {
namespace {

namespace fs = std::filesystem;

TEST(Preferences, AreThereAtTheNextStart) {
    const OwnFolder own;
    const fs::path root = own.path;
    VirtualDevice device;
    const DeviceScope scope(device);
    const auto startIn = [&](const char* folder) {
        device.facts.dataFolder = root / "elsewhere";
        EXPECT_EQ(Preferences::Get("language", "none"), "none");
        device.facts.dataFolder = root / folder;
    };
    startIn("data");
    Preferences::Set("language", "日本語");
    ASSERT_TRUE(Preferences::Save());
    Preferences::Set("language", "lost");
    startIn("data");
    EXPECT_EQ(Preferences::Get("language"), "日本語");

    std::ofstream(root / "data/preferences.json") << "{\"language\": ";
    startIn("data");
    EXPECT_EQ(Preferences::Get("language", "en"), "en") << "a damaged file counts as empty";
    Preferences::Set("language", "fr");
    ASSERT_TRUE(Preferences::Save());
    EXPECT_TRUE(fs::exists(root / "data/preferences.damaged.json")) << "it could still be mended by hand";
}

TEST(Preferences, APhoneThatLosesItsPowerKeepsThem) {
    const OwnFolder own;
    VirtualDevice device;
    const DeviceScope scope(device);
    device.facts.dataFolder = own.path;
    s_flushed.clear();
    Preferences::Set("device.id", "by which the server knows him");
    ASSERT_TRUE(Preferences::Save());
    EXPECT_THAT(s_flushed, testing::ElementsAre("preferences.json.part"))
        << "before it takes the old one's place";
}

TEST(Preferences, AFileThatCantBeOpenedIsKept) {
    const OwnFolder own;
    const fs::path folder = own.path;
    VirtualDevice device;
    const DeviceScope scope(device);
    device.facts.dataFolder = folder;
    fs::create_directories(folder / "preferences.json/inner");
    EXPECT_FALSE(ReadFile(folder / "preferences.json"));
    EXPECT_EQ(Preferences::Get("device.id", "none"), "none");
    EXPECT_TRUE(fs::exists(folder / "preferences.damaged.json/inner"));
    Preferences::Set("device.id", "new");
    EXPECT_TRUE(Preferences::Save());
}

}  // namespace
}  // namespace engine
