#include <gmock/gmock.h>

#include <filesystem>

int main(int argc, char** argv) {
    std::filesystem::current_path(PROJECT_FOLDER);
    testing::InitGoogleMock(&argc, argv);
    return RUN_ALL_TESTS();
}
