#include "engine/files/whole_file.h"

#include <fcntl.h>
#include <unistd.h>

#include <array>
#include <fstream>
#include <mutex>

namespace engine {
namespace {

// The system puts a new name on the disk before the bytes that belong to it, unless it is told otherwise.
bool PutOnDisk(const std::filesystem::path& file) {
    const int handle = open(file.c_str(), O_WRONLY | O_CLOEXEC);
    if (handle < 0) return false;
    const bool isDone = fsync(handle) == 0;
    close(handle);
    return isDone;
}

Result<void> Write(const std::filesystem::path& file, std::string_view bytes, bool isSafe) {
    // Two who write the same file at once would mix their bytes.
    static std::mutex s_lock;
    const std::lock_guard guard(s_lock);
    std::error_code error;
    std::filesystem::create_directories(file.parent_path(), error);
    std::filesystem::path beside = file;
    beside += ".part";
    std::ofstream stream(beside, std::ios::binary);
    stream.write(bytes.data(), std::streamsize(bytes.size()));
    stream.close();
    if (stream.good() && (!isSafe || PutOnDisk(beside))) {
        std::filesystem::rename(beside, file, error);
        if (!error) return {};
    }
    std::filesystem::remove(beside, error);
    return Error{fmt::format("{} can't be written", file.string())};
}

}  // namespace

Result<std::string> ReadFile(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) return Error{fmt::format("there is no file {}", file.string())};
    // Only read() tells of a fault, such as a folder in the file's place; iterators throw.
    std::string bytes;
    std::array<char, 65536> block;
    while (stream.read(block.data(), block.size()) || stream.gcount() > 0)
        bytes.append(block.data(), size_t(stream.gcount()));
    if (!stream.eof()) return Error{fmt::format("{} can't be read", file.string())};
    return bytes;
}

Result<void> WriteFile(const std::filesystem::path& file, std::string_view bytes) {
    return Write(file, bytes, false);
}
Result<void> WriteFileSafely(const std::filesystem::path& file, std::string_view bytes) {
    return Write(file, bytes, true);
}

}  // namespace engine
