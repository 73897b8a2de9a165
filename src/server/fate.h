#pragma once
#include <cstdint>
#include <initializer_list>

namespace server {

// Dice that fall the same for the same things. What rivals and guilds do meanwhile is rolled with them, so
// that it needs no memory and no time: whoever asks works it out.
class Fate {
  public:
    explicit Fate(std::initializer_list<int64_t> things) {
        for (const int64_t thing : things) m_number = Mix(m_number ^ uint64_t(thing));
    }

    uint64_t Roll() { return Mix(m_number++); }
    double Fraction() { return double(Roll() >> 11) / double(1ull << 53); }  // 0 or more, less than 1
    int Below(int count) { return count > 0 ? int(Roll() % uint64_t(count)) : 0; }

  private:
    // The finishing steps of the generator "splitmix64": every bit of the result depends on every bit given.
    static uint64_t Mix(uint64_t x) {
        x += 0x9E3779B97F4A7C15;
        x = (x ^ (x >> 30)) * 0xBF58476D1CE4E5B9;
        x = (x ^ (x >> 27)) * 0x94D049BB133111EB;
        return x ^ (x >> 31);
    }

    uint64_t m_number = 0;
};

}  // namespace server
