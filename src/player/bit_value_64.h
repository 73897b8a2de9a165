#pragma once
#include <cstdint>

namespace game {

// Sixty-four flags in one number, as the player's badges are stored. Flag numbers wrap around at 64. The last
// flag never reads as set: stored values rely on the sign staying out of it.
struct BitValue64 {
    int64_t value = 0;

    void Set(int bitOrder) { value = int64_t(uint64_t(value) | Mask(bitOrder)); }
    void Clear(int bitOrder) { value = int64_t(uint64_t(value) & ~Mask(bitOrder)); }
    bool IsSet(int bitOrder) const { return int64_t(uint64_t(value) & Mask(bitOrder)) > 0; }

    friend bool operator==(BitValue64, BitValue64) = default;

  private:
    static constexpr uint64_t Mask(int bitOrder) { return uint64_t(1) << (uint32_t(bitOrder) & 63); }
};

}  // namespace game
