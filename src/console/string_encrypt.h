#pragma once
#include <optional>
#include <string>

namespace game {

// Encrypts short texts for tools that expect this old form. Nothing in the game is kept safe by it.
class StringEncrypt {
  public:
    // Base64. Nothing for a key of less than 8 letters; of a longer one the first 8 count.
    static std::optional<std::string> EncryptDES(const std::string& encryptString,
                                                 const std::string& encryptKey);
    // Nothing for a key that hasn't 8 bytes exactly, and for what was encrypted otherwise.
    static std::optional<std::string> DecryptDES(const std::string& decryptString,
                                                 const std::string& decryptKey);
    // 32 lower-case digits, of the text in the encoding with this name.
    static std::optional<std::string> GetMD5_32(const std::string& s, const std::string& charset);
    // The 16 digits in the middle, in capitals.
    static std::string GetMd5_16(const std::string& text);
};

}  // namespace game
