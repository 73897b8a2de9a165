#include "app/guid.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <random>

namespace game {
namespace {

constexpr size_t SIZE = 16;
// Where each byte stands that the text tells from left to right.
constexpr size_t PLACES[SIZE] = {3, 2, 1, 0, 5, 4, 7, 6, 8, 9, 10, 11, 12, 13, 14, 15};
// Digits of the text, in pairs, without the lines between its groups.
constexpr size_t DIGITS[SIZE] = {0, 2, 4, 6, 9, 11, 14, 16, 19, 21, 24, 26, 28, 30, 32, 34};
constexpr size_t TEXT_SIZE = 36;

}  // namespace

std::string NewGuid() {
    std::random_device random;
    const auto word = [&random] { return (uint64_t(random()) << 32) | random(); };
    // Version 4, variant 1: all else is chance.
    const uint64_t high = (word() & ~uint64_t(0xf000)) | 0x4000;
    const uint64_t low = (word() & ~(uint64_t(3) << 62)) | (uint64_t(1) << 63);
    return fmt::format("{:08x}-{:04x}-{:04x}-{:04x}-{:012x}", high >> 32, (high >> 16) & 0xffff,
                       high & 0xffff, low >> 48, low & 0xffffffffffff);
}

std::string GuidToBytes(const std::string& id) {
    std::string bytes(SIZE, '\0');
    if (id.size() != TEXT_SIZE) return bytes;
    for (size_t i = 0; i < SIZE; ++i) {
        uint8_t byte = 0;
        const char* digits = id.data() + DIGITS[i];
        if (std::from_chars(digits, digits + 2, byte, 16).ptr != digits + 2) return std::string(SIZE, '\0');
        bytes[PLACES[i]] = char(byte);
    }
    return bytes;
}

std::string GuidFromBytes(std::string_view bytes) {
    if (bytes.size() != SIZE || std::ranges::all_of(bytes, [](char byte) { return byte == 0; })) return "";
    std::string id(TEXT_SIZE, '-');
    for (size_t i = 0; i < SIZE; ++i)
        fmt::format_to_n(id.data() + DIGITS[i], 2, "{:02x}", uint8_t(bytes[PLACES[i]]));
    return id;
}

}  // namespace game
