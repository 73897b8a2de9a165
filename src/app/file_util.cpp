/*
 * Computes MD5 digests of files and texts, joins and splits paths as text, and copies folder
 * trees. Both digest methods feed the same small wrapper around OpenSSL, one in blocks and the
 * other at once. Failures of the file system come back as errors that name the path.
 */
#include "app/file_util.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <fstream>
#include <memory>

namespace game {
namespace {

// One object makes one digest: Add as often as needed, in the order of the bytes, then Finish
// once. The context is freed with the object.
class Md5 {
  public:
    Md5() : m_context(EVP_MD_CTX_new(), EVP_MD_CTX_free) {
        EVP_DigestInit_ex(m_context.get(), EVP_md5(), nullptr);
    }

    void Add(std::string_view bytes) { EVP_DigestUpdate(m_context.get(), bytes.data(), bytes.size()); }

    std::string Finish() {
        std::array<unsigned char, EVP_MAX_MD_SIZE> digest;
        unsigned size = 0;
        EVP_DigestFinal_ex(m_context.get(), digest.data(), &size);
        std::string text;
        for (unsigned i = 0; i < size; ++i) text += fmt::format("{:02x}", digest[i]);
        return text;
    }

  private:
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> m_context;
};

engine::Error FailAt(const std::filesystem::path& path, const std::error_code& error) {
    return {fmt::format("{}: {}", path.string(), error.message()), error.value()};
}

std::string WithForwardSlashes(std::string path) {
    std::replace(path.begin(), path.end(), '\\', '/');
    return path;
}

}  // namespace

engine::Result<std::string> HashUtil::CalculateMD5(const std::filesystem::path& filename) {
    std::ifstream file(filename, std::ios::binary);
    Md5 digest;
    std::array<char, 16384> block;
    // The last read usually falls short and fails, yet has delivered bytes, hence the second
    // condition. A file of 20000 bytes gives 16384, then 3616 with a failed read, then nothing,
    // which ends the loop.
    while (file.read(block.data(), block.size()) || file.gcount() > 0) {
        digest.Add({block.data(), size_t(file.gcount())});
    }
    // Only a loop that ended at the end of the file has seen all of it. A file that couldn't be
    // opened fails without reaching its end and so gives an error too, not the digest of no bytes.
    if (!file.eof()) return engine::Error{fmt::format("{} cannot be read", filename.string())};
    return digest.Finish();
}

std::string HashUtil::CalculateMD5OfText(std::string_view text) {
    Md5 digest;
    digest.Add(text);
    return digest.Finish();
}

std::string PathUtil::CombinePath(std::initializer_list<std::string_view> parts) {
    std::filesystem::path path;
    for (const std::string_view part : parts) path /= part;
    return WithForwardSlashes(path.string());
}

std::string PathUtil::GetDirectoryName(std::string dir) {
    // Backslashes are turned first, because outside Windows the path class doesn't take them for
    // separators.
    return std::filesystem::path(WithForwardSlashes(std::move(dir))).parent_path().string();
}

engine::Result<void> DirectoryUtil::DirectoryCopy(const std::filesystem::path& sourceDirName,
                                                  const std::filesystem::path& destDirName) {
    std::error_code error;
    // A folder that exists already is no error here.
    std::filesystem::create_directories(destDirName, error);
    if (error) return FailAt(destDirName, error);
    std::filesystem::directory_iterator entries(sourceDirName, error);
    if (error) return FailAt(sourceDirName, error);
    for (const auto& entry : entries) {
        const auto destination = destDirName / entry.path().filename();
        if (entry.is_directory(error)) {
            if (const auto copied = DirectoryCopy(entry.path(), destination); !copied) return copied;
        } else if (entry.path().extension() != ".meta") {
            // Without options copy_file refuses to overwrite. What was copied before the failure
            // stays in place.
            std::filesystem::copy_file(entry.path(), destination, error);
            if (error) return FailAt(destination, error);
        }
    }
    return {};
}

}  // namespace game
