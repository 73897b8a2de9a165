#include "engine/files/whole_file.h"

#include <array>
#include <fstream>
#include <mutex>

namespace engine {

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
    if (stream.good()) {
        std::filesystem::rename(beside, file, error);
        if (!error) return {};
    }
    std::filesystem::remove(beside, error);
    return Error{fmt::format("{} can't be written", file.string())};
}

}  // namespace engine
