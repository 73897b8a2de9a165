#include "console/string_encrypt.h"

#include <openssl/evp.h>
#include <openssl/provider.h>
#include <unicode/ucnv.h>
#include <unicode/unistr.h>

#include "app/base64.h"
#include "app/file_util.h"
#include "app/settings.h"

namespace game {
namespace {

constexpr size_t KEY_BYTES = 8;

// The start vector that all sides have agreed on: 16 hexadecimal digits.
std::string GetKeys() {
    const std::string digits = Settings::Get("console.cipherStart");
    std::string bytes;
    for (size_t i = 0; i + 1 < digits.size(); i += 2)
        bytes += char(std::strtol(digits.substr(i, 2).c_str(), nullptr, 16));
    bytes.resize(KEY_BYTES);
    return bytes;
}

std::optional<std::string> Run(const std::string& data, const std::string& key, bool encrypts) {
    // A cipher this old has to be asked for.
    static OSSL_PROVIDER* const s_old = OSSL_PROVIDER_load(nullptr, "legacy");
    static OSSL_PROVIDER* const s_usual = OSSL_PROVIDER_load(nullptr, "default");
    if (!s_old || !s_usual) return {};
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(),
                                                                            EVP_CIPHER_CTX_free);
    const std::string start = GetKeys();
    std::string result(data.size() + 2 * KEY_BYTES, '\0');
    auto* out = reinterpret_cast<uint8_t*>(result.data());
    int length = 0, rest = 0;
    const bool isDone =
        EVP_CipherInit_ex(cipher.get(), EVP_des_cbc(), nullptr, reinterpret_cast<const uint8_t*>(key.data()),
                          reinterpret_cast<const uint8_t*>(start.data()), encrypts) == 1 &&
        EVP_CipherUpdate(cipher.get(), out, &length, reinterpret_cast<const uint8_t*>(data.data()),
                         int(data.size())) == 1 &&
        EVP_CipherFinal_ex(cipher.get(), out + length, &rest) == 1;
    if (!isDone) return {};
    result.resize(size_t(length + rest));
    return result;
}

}  // namespace

std::optional<std::string> StringEncrypt::EncryptDES(const std::string& encryptString,
                                                     const std::string& encryptKey) {
    const icu::UnicodeString letters = icu::UnicodeString::fromUTF8(encryptKey);
    if (letters.length() < int(KEY_BYTES)) return {};
    std::string key;
    letters.tempSubString(0, int(KEY_BYTES)).toUTF8String(key);
    if (key.size() != KEY_BYTES) return {};
    const auto encrypted = Run(encryptString, key, true);
    return encrypted ? std::optional(ToBase64(*encrypted)) : std::nullopt;
}

std::optional<std::string> StringEncrypt::DecryptDES(const std::string& decryptString,
                                                     const std::string& decryptKey) {
    const auto data = FromBase64(decryptString);
    if (!data || decryptKey.size() != KEY_BYTES) return {};
    return Run(*data, decryptKey, false);
}

std::optional<std::string> StringEncrypt::GetMD5_32(const std::string& s, const std::string& charset) {
    UErrorCode error = U_ZERO_ERROR;
    UConverter* converter = ucnv_open(charset.c_str(), &error);
    if (U_FAILURE(error)) return {};
    const icu::UnicodeString text = icu::UnicodeString::fromUTF8(s);
    std::string bytes(size_t(UCNV_GET_MAX_BYTES_FOR_STRING(text.length(), ucnv_getMaxCharSize(converter))),
                      '\0');
    const int32_t length = ucnv_fromUChars(converter, bytes.data(), int32_t(bytes.size()), text.getBuffer(),
                                           text.length(), &error);
    ucnv_close(converter);
    if (U_FAILURE(error)) return {};
    return HashUtil::CalculateMD5OfText({bytes.data(), size_t(length)});
}

std::string StringEncrypt::GetMd5_16(const std::string& text) {
    std::string digits = HashUtil::CalculateMD5OfText(text).substr(8, 16);
    for (char& digit : digits) digit = char(std::toupper(uint8_t(digit)));
    return digits;
}

}  // namespace game
