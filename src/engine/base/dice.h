#pragma once
#include <cstdint>
#include <random>

namespace engine {

// The one source of chance. Rules ask the current device for it, so that a test can script every roll.
class Dice {
  public:
    virtual ~Dice() = default;

    // A whole number from `from` up to, but without, `to`; `from` when the range is empty.
    virtual int32_t Int(int32_t from, int32_t to) = 0;
    // A real number between both ends, both included.
    virtual float Real(float from, float to) = 0;
    // A real number from 0 up to, but without, 1.
    virtual double Unit() = 0;
};

// Dice that fall as they like, or always alike when given a seed.
class RandomDice : public Dice {
  public:
    RandomDice() : m_engine(std::random_device{}()) {}
    explicit RandomDice(uint64_t seed) : m_engine(seed) {}

    int32_t Int(int32_t from, int32_t to) override;
    float Real(float from, float to) override;
    double Unit() override;

  private:
    std::mt19937_64 m_engine;
};

}  // namespace engine
