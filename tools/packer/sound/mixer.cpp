#include "packer/sound/mixer.h"

#include <cmath>
#include <numbers>

namespace packer {
namespace {

constexpr size_t TENTH = SAMPLE_RATE / 10;  // of a second

// A filter of second order, with the usual names of its factors.
struct Filter {
    double b0, b1, b2, a1, a2, z1 = 0, z2 = 0;

    double operator()(double input) {
        const double output = b0 * input + z1;
        z1 = b1 * input - a1 * output + z2;
        z2 = b2 * input - a2 * output;
        return output;
    }
};

// Ears hear the high tones louder ...
Filter MakeShelf() {
    const double k = std::tan(std::numbers::pi * 1681.97 / SAMPLE_RATE), q = 0.70718;
    const double high = std::pow(10, 4.0 / 20), middle = std::pow(high, 0.4997);
    const double a0 = 1 + k / q + k * k;
    return {(high + middle * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - middle * k / q + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

// ... and the lowest hardly at all.
Filter MakeLowCut() {
    const double k = std::tan(std::numbers::pi * 38.135 / SAMPLE_RATE), q = 0.50033;
    const double a0 = 1 + k / q + k * k;
    return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

// What ears hear of each tenth of a second. Three silent ones follow, so that also a short sound fills 0.4 s.
std::vector<double> MeasureTenths(const Stereo& sound) {
    std::vector<double> tenths(sound.GetLength() / TENTH + 4);
    for (const Samples* channel : {&sound.left, &sound.right}) {
        Filter shelf = MakeShelf(), lowCut = MakeLowCut();
        for (size_t i = 0; i < channel->size(); ++i) {
            const double heard = lowCut(shelf((*channel)[i]));
            tenths[i / TENTH] += heard * heard / TENTH;
        }
    }
    return tenths;
}

float ToLoudness(double power) { return float(-0.691 + 10 * std::log10(std::max(power, 1e-9))); }

// Eight echoes of different lengths that feed one another until they blend.
class Walls {
  public:
    explicit Walls(float seconds) {
        for (size_t k = 0; k < COUNT; ++k) {
            m_lines[k].resize(DELAYS[k]);
            m_keep[k] = std::pow(10.0f, -3 * float(DELAYS[k]) / (seconds * SAMPLE_RATE));
        }
    }

    // Takes what the two sides send, and gives what comes back to them.
    std::array<float, 2> Answer(size_t time, const std::array<float, 2>& sent) {
        std::array<float, COUNT> echoes;
        float sum = 0;
        for (size_t k = 0; k < COUNT; ++k) {
            // Walls swallow the high tones first.
            m_soft[k] += (m_lines[k][time % DELAYS[k]] - m_soft[k]) * 0.55f;
            echoes[k] = m_soft[k] * m_keep[k];
            sum += echoes[k];
        }
        for (size_t k = 0; k < COUNT; ++k)
            m_lines[k][time % DELAYS[k]] = sent[k % 2] + echoes[k] - sum * 2 / COUNT;
        return {(echoes[0] - echoes[2] + echoes[4] - echoes[6]) / 2,
                (echoes[1] - echoes[3] + echoes[5] - echoes[7]) / 2};
    }

  private:
    static constexpr size_t COUNT = 8;
    static constexpr std::array<size_t, COUNT> DELAYS = {1361, 1523, 1741, 1933, 2141, 2371, 2659, 2917};

    std::array<Samples, COUNT> m_lines;
    std::array<float, COUNT> m_keep{}, m_soft{};
};

// How far each step of a sound has to be turned down to stay below the limit: 1 is not at all.
constexpr size_t STEP = 64;  // samples
Samples FindNeededLevels(const Stereo& sound, float limit) {
    Samples needed((sound.GetLength() + STEP - 1) / STEP, 1);
    for (size_t i = 0; i < sound.GetLength(); ++i) {
        const float peak = std::max(std::abs(sound.left[i]), std::abs(sound.right[i]));
        if (peak > limit) needed[i / STEP] = std::min(needed[i / STEP], limit / peak);
    }
    return needed;
}

}  // namespace

Stereo HearRoom(const Stereo& sound, float seconds) {
    constexpr size_t UNTIL_FIRST_WALL = 700;  // samples
    Stereo room;
    room.Resize(sound.GetLength() + UNTIL_FIRST_WALL + size_t(seconds * SAMPLE_RATE));
    Walls walls(seconds);
    std::array<float, 2> low{};
    for (size_t i = 0; i < room.GetLength(); ++i) {
        std::array<float, 2> sent{};
        if (i >= UNTIL_FIRST_WALL && i - UNTIL_FIRST_WALL < sound.GetLength()) {
            sent = {sound.left[i - UNTIL_FIRST_WALL], sound.right[i - UNTIL_FIRST_WALL]};
            for (size_t side = 0; side < 2; ++side) {
                low[side] += (sent[side] - low[side]) * 0.025f;  // a bass that rings on would be mud
                sent[side] -= low[side];
            }
        }
        const std::array<float, 2> answer = walls.Answer(i, sent);
        room.left[i] = answer[0];
        room.right[i] = answer[1];
    }
    return room;
}

float MeasureLoudness(const Stereo& sound) {
    double sum = 0;
    for (const double tenth : MeasureTenths(sound)) sum += tenth;
    return ToLoudness(sum * TENTH / double(std::max<size_t>(sound.GetLength(), 1)));
}

float MeasureLoudestMoment(const Stereo& sound) {
    const std::vector<double> tenths = MeasureTenths(sound);
    double loudest = 0;
    for (size_t i = 3; i < tenths.size(); ++i)
        loudest = std::max(loudest, (tenths[i] + tenths[i - 1] + tenths[i - 2] + tenths[i - 3]) / 4);
    return ToLoudness(loudest);
}

void LimitPeaks(Stereo& sound, float limit) {
    constexpr size_t REACH = 24;  // steps that a change takes
    const Samples needed = FindNeededLevels(sound, limit);
    const size_t steps = needed.size();
    // The step so many before or after another, round the circle.
    const auto around = [steps](size_t step, size_t distance, size_t reach) {
        return (step + steps * reach + distance - reach) % steps;
    };
    Samples lowest(steps, 1), level(steps + 1, 0);
    for (size_t i = 0; i < steps; ++i)
        for (size_t k = 0; k <= 2 * REACH + 1; ++k)
            lowest[i] = std::min(lowest[i], needed[around(i, k, REACH + 1)]);
    for (size_t i = 0; i <= steps; ++i)
        for (size_t k = 0; k <= 2 * REACH; ++k) level[i] += lowest[around(i, k, REACH)] / (2 * REACH + 1);
    for (size_t i = 0; i < sound.GetLength(); ++i) {
        const float share = float(i % STEP) / STEP;
        const float factor = level[i / STEP] * (1 - share) + level[i / STEP + 1] * share;
        sound.left[i] *= factor;
        sound.right[i] *= factor;
    }
}

}  // namespace packer
