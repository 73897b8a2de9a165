#include "app/weighted_draw.h"

#include <numeric>

#include "app/static_random.h"
#include "engine/base/device.h"
#include "engine/base/dice.h"

namespace game {
namespace {

template <class Number, class IsDrawn>
int FindDrawn(std::span<const Number> weights, Number roll, IsDrawn isDrawn) {
    for (size_t place = 0; place < weights.size(); ++place) {
        if (isDrawn(weights[place], roll)) return int(place);
        roll -= weights[place];
    }
    return -1;
}

// A table's weights may add up to more than fits.
int32_t RollBelowSum(std::span<const int32_t> weights) {
    const int64_t sum = std::accumulate(weights.begin(), weights.end(), int64_t(0));
    return StaticRandom::Next(0, int32_t(std::clamp<int64_t>(sum, 0, INT32_MAX)));
}

}  // namespace

int DrawByWeight(std::span<const int32_t> weights) {
    return FindDrawn(weights, RollBelowSum(weights), std::greater_equal<int32_t>());
}

int DrawByWeight(std::span<const double> weights) {
    const double sum = std::accumulate(weights.begin(), weights.end(), 0.0);
    return FindDrawn(weights, StaticRandom::Next(0.0, sum), std::greater_equal<double>());
}

int DrawByExactWeight(std::span<const int32_t> weights) {
    return FindDrawn(weights, RollBelowSum(weights), std::greater<int32_t>());
}

int DrawByExactWeight(std::span<const double> weights) {
    const double sum = std::accumulate(weights.begin(), weights.end(), 0.0);
    const double roll = double(engine::Device::Current().GetDice().Real(0, float(sum)));
    return FindDrawn(weights, roll, std::greater<double>());
}

}  // namespace game
