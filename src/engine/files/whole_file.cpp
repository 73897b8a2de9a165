#include "engine/files/whole_file.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <fstream>

namespace engine {
namespace {

namespace fs = std::filesystem;

// The file that is written beside the one whose place it will take. While this lives, no other thread and no
// other process writes there: their bytes would mix.
class NewFile {
  public:
    explicit NewFile(const fs::path& path) : m_path(path) {
        do {
            Close();
            m_handle = open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0666);
        } while (m_handle >= 0 && flock(m_handle, LOCK_EX) == 0 && !IsStillThere());
    }
    NewFile(const NewFile&) = delete;
    ~NewFile() { Close(); }

    bool Write(std::string_view bytes) const {
        if (m_handle < 0 || ftruncate(m_handle, 0) != 0) return false;
        while (!bytes.empty()) {
            const ssize_t written = write(m_handle, bytes.data(), bytes.size());
            if (written < 0 && errno == EINTR) continue;  // a signal came in between
            if (written <= 0) return false;
            bytes.remove_prefix(size_t(written));
        }
        return true;
    }
    // The system puts a new name on the disk before the bytes that belong to it, unless it is told otherwise.
    bool PutOnDisk() const { return fsync(m_handle) == 0; }

  private:
    void Close() const {
        if (m_handle >= 0) close(m_handle);
    }
    // Whoever wrote it while we waited has given it its final name.
    bool IsStillThere() const {
        struct stat ours, present;
        return fstat(m_handle, &ours) == 0 && stat(m_path.c_str(), &present) == 0 &&
               ours.st_ino == present.st_ino;
    }

    const fs::path& m_path;
    int m_handle = -1;
};

Result<void> Write(const fs::path& file, std::string_view bytes, bool isSafe) {
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    fs::path beside = file;
    beside += ".part";
    const NewFile written(beside);
    if (written.Write(bytes) && (!isSafe || written.PutOnDisk())) {
        fs::rename(beside, file, error);
        if (!error) return {};
    }
    fs::remove(beside, error);
    return Error{fmt::format("{} can't be written", file.string())};
}

}  // namespace

Result<std::string> ReadFile(const fs::path& file) {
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

Result<void> WriteFile(const fs::path& file, std::string_view bytes) { return Write(file, bytes, false); }
Result<void> WriteFileSafely(const fs::path& file, std::string_view bytes) {
    return Write(file, bytes, true);
}

}  // namespace engine
