#include <gmock/gmock.h>

#include <filesystem>

// Freed memory is kept apart for a while, so that a late access to it is found. Several test programs run
// side by side, and by default each would keep 256 MB.
extern "C" const char* __asan_default_options() { return "quarantine_size_mb=32"; }

int main(int argc, char** argv) {
    std::filesystem::current_path(PROJECT_FOLDER);
    testing::InitGoogleMock(&argc, argv);
    return RUN_ALL_TESTS();
}
