#include "server/files.h"

#include <openssl/evp.h>

#include <fstream>

namespace server {

namespace fs = std::filesystem;

std::optional<std::string> ReadFile(const fs::path& file) {
    std::error_code error;
    if (!fs::is_regular_file(file, error)) return {};
    std::ifstream stream(file, std::ios::binary);
    const uintmax_t size = fs::file_size(file, error);
    if (!stream || error) return {};
    std::string text(size, '\0');
    if (!stream.read(text.data(), std::streamsize(size))) return {};
    return text;
}

std::string GetMd5(const std::string& text) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int length = 0;
    EVP_Digest(text.data(), text.size(), digest, &length, EVP_md5(), nullptr);
    std::string hex;
    for (unsigned int i = 0; i < length; ++i) hex += fmt::format("{:02x}", digest[i]);
    return hex;
}

std::optional<fs::path> FindFile(const fs::path& folder, const std::string& address) {
    if (folder.empty()) return {};
    const fs::path file = (folder / address).lexically_normal();
    std::error_code error;
    const bool isInside = file.string().starts_with(folder.lexically_normal().string() + "/");
    if (!isInside || !fs::is_regular_file(file, error)) return {};
    return file;
}

}  // namespace server
