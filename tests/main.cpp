#include <gmock/gmock.h>

#include <cstdio>
#include <filesystem>

namespace fs = std::filesystem;

// Freed memory is kept apart for a while, so that a late access to it is found. Several test programs run
// side by side, and by default each would keep 256 MB.
extern "C" const char* __asan_default_options() { return "quarantine_size_mb=32"; }

// Tests read what the game's build has packed: without it they would fail for reasons that lead nowhere.
static bool IsPacked() {
    constexpr const char* PACK = "cmake --build --preset game --target packed";
    const fs::path packed = CONTENT_FOLDER "/packed";
    if (!fs::exists(packed)) {
        std::fprintf(stderr, "content/ isn't packed yet: %s\n", PACK);
        return false;
    }
    for (const auto& entry : fs::recursive_directory_iterator("content"))
        if (entry.is_regular_file() && entry.last_write_time() > fs::last_write_time(packed)) {
            std::fprintf(stderr, "%s is newer than what the tests read: %s\n", entry.path().c_str(), PACK);
            break;
        }
    return true;
}

// Each change of a player is written through to the disk, for which a test would only wait. A container may
// have little room there.
static void KeepFilesInMemory() {
    std::error_code error;
    const char* memory = "/dev/shm";
    if (fs::space(memory, error).available > 1'000'000'000 && !error) setenv("TEST_TMPDIR", memory, 0);
}

int main(int argc, char** argv) {
    fs::current_path(PROJECT_FOLDER);
    KeepFilesInMemory();
    testing::InitGoogleMock(&argc, argv);
    return IsPacked() ? RUN_ALL_TESTS() : 1;
}
