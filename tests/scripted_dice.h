#pragma once
#include <gtest/gtest.h>

#include <deque>
#include <initializer_list>

#include "engine/base/dice.h"
#include "engine/base/virtual_device.h"

// Dice that fall as the test says, one given number for each roll, whatever its kind:
//   ScriptedDice dice(device, {2, 0.35, 7});
// A roll without a number, one outside its range and a number that nobody rolled all fail the test.
class ScriptedDice : public engine::Dice {
  public:
    explicit ScriptedDice(engine::VirtualDevice& device, std::initializer_list<double> rolls = {})
        : m_device(device), m_rolls(rolls) {
        m_device.SetDice(this);
    }
    ScriptedDice(const ScriptedDice&) = delete;
    ~ScriptedDice() override {
        m_device.SetDice(nullptr);
        EXPECT_TRUE(m_rolls.empty()) << m_rolls.size() << " rolls were given and never made";
    }

    void Give(std::initializer_list<double> rolls) { m_rolls.insert(m_rolls.end(), rolls); }

    int32_t Int(int32_t from, int32_t to) override {
        const double roll = Take(from);
        EXPECT_TRUE(roll >= from && roll < to && roll == int32_t(roll))
            << roll << " is no whole number from " << from << " up to but without " << to;
        return int32_t(roll);
    }
    float Real(float from, float to) override {
        const double roll = Take(from);
        EXPECT_TRUE(float(roll) >= from && float(roll) <= to)
            << roll << " is outside " << from << " to " << to;
        return float(roll);
    }
    double Unit() override {
        const double roll = Take(0);
        EXPECT_TRUE(roll >= 0 && roll < 1) << roll << " is outside 0 to 1";
        return roll;
    }

  private:
    double Take(double fallback) {
        if (m_rolls.empty()) {
            ADD_FAILURE() << "the dice were rolled once more than the test says";
            return fallback;
        }
        const double roll = m_rolls.front();
        m_rolls.pop_front();
        return roll;
    }

    engine::VirtualDevice& m_device;
    std::deque<double> m_rolls;
};
