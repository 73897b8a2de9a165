#include "app/static_random.h"

#include <limits>
#include <mutex>

#include "engine/base/device.h"
#include "engine/base/dice.h"

namespace game {
namespace {

std::mutex s_lock;

template <class Draw>
auto WithDice(Draw draw) {
    const std::lock_guard guard(s_lock);
    return draw(engine::Device::Current().GetDice());
}

}  // namespace

int32_t StaticRandom::Next() { return Next(0, std::numeric_limits<int32_t>::max()); }

int32_t StaticRandom::Next(int32_t min, int32_t max) {
    return WithDice([=](engine::Dice& dice) { return dice.Int(min, max); });
}

double StaticRandom::Next(double min, double max) { return min + (max - min) * NextDouble(); }

double StaticRandom::NextDouble() {
    return WithDice([](engine::Dice& dice) { return dice.Unit(); });
}

void StaticRandom::NextBytes(std::span<std::byte> buffer) {
    WithDice([=](engine::Dice& dice) {
        for (std::byte& byte : buffer) byte = std::byte(dice.Int(0, 256));
    });
}

}  // namespace game
