#include "app/base64.h"

#include <openssl/evp.h>

namespace game {

std::string ToBase64(const std::string& bytes) {
    std::string text(4 * ((bytes.size() + 2) / 3), '\0');
    EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), reinterpret_cast<const uint8_t*>(bytes.data()),
                    int(bytes.size()));
    return text;
}

std::optional<std::string> FromBase64(const std::string& text) {
    std::string bytes(text.size() / 4 * 3 + 3, '\0');
    const int length = EVP_DecodeBlock(reinterpret_cast<uint8_t*>(bytes.data()),
                                       reinterpret_cast<const uint8_t*>(text.data()), int(text.size()));
    if (length < 0) return {};
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    bytes.resize(size_t(length) - padding);
    return bytes;
}

}  // namespace game
