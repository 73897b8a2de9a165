#include "engine/files/whole_file.h"

#include <sys/wait.h>
#include <unistd.h>

#include "tests/own_folder.h"

namespace engine {
namespace {

// Checkouts share what their packers have made, and a packer may be stopped at any time.
TEST(WholeFile, ProcessesThatWriteTheSameOneNeverMixTheirBytes) {
    constexpr size_t SIZE = 2 << 20;
    const OwnFolder own;
    const std::filesystem::path file = own.path / "shared";
    ASSERT_TRUE(WriteFile(file, std::string(SIZE, 'a')));
    std::vector<pid_t> writers;
    for (const char letter : {'b', 'c', 'd'}) {
        const pid_t child = fork();
        if (child != 0) {
            writers.push_back(child);
            continue;
        }
        bool isWritten = true;
        for (int round = 0; round < 40; ++round)
            isWritten &= bool(WriteFile(file, std::string(SIZE, letter)));
        _exit(isWritten ? 0 : 1);
    }
    int mixed = 0;
    for (size_t ended = 0; ended < writers.size();) {
        const Result<std::string> whole = ReadFile(file);
        const std::string read = whole ? *whole : "";
        mixed += read != std::string(SIZE, read.empty() ? '-' : read[0]);
        int status = 0;
        if (waitpid(writers[ended], &status, WNOHANG) == 0) continue;
        EXPECT_EQ(status, 0) << "one could not write";
        ++ended;
    }
    EXPECT_EQ(mixed, 0);
}

}  // namespace
}  // namespace engine
