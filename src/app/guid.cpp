#include "app/guid.h"

#include <fmt/format.h>

#include <random>

namespace game {

std::string NewGuid() {
    std::random_device random;
    const auto word = [&random] { return (uint64_t(random()) << 32) | random(); };
    // Version 4, variant 1: all else is chance.
    const uint64_t high = (word() & ~uint64_t(0xf000)) | 0x4000;
    const uint64_t low = (word() & ~(uint64_t(3) << 62)) | (uint64_t(1) << 63);
    return fmt::format("{:08x}-{:04x}-{:04x}-{:04x}-{:012x}", high >> 32, (high >> 16) & 0xffff,
                       high & 0xffff, low >> 48, low & 0xffffffffffff);
}

}  // namespace game
