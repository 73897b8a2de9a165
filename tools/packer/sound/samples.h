#pragma once
#include <algorithm>
#include <vector>

namespace packer {

constexpr int SAMPLE_RATE = 44100;

// One channel of sound; 1 is as loud as it gets.
using Samples = std::vector<float>;

// Both channels, always of the same length.
struct Stereo {
    Samples left, right;

    size_t GetLength() const { return left.size(); }
    void Resize(size_t length) {
        left.resize(length);
        right.resize(length);
    }
    // Lays another sound over this one, which grows as needed.
    void Add(const Stereo& other, float volume, size_t start = 0) {
        if (GetLength() < start + other.GetLength()) Resize(start + other.GetLength());
        for (size_t i = 0; i < other.GetLength(); ++i) {
            left[start + i] += other.left[i] * volume;
            right[start + i] += other.right[i] * volume;
        }
    }
    void Amplify(float factor) {
        for (Samples* channel : {&left, &right})
            for (float& sample : *channel) sample *= factor;
    }
};

}  // namespace packer
