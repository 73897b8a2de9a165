#pragma once
#include <atomic>
#include <string>
#include <vector>

#include "engine/base/device.h"
#include "engine/base/dice.h"

namespace engine {

// A device whose clock moves only when told to and whose dice fall alike in every run: for tests, and for
// pictures made without a display. What it is asked to do, it notes.
class VirtualDevice : public Device {
  public:
    explicit VirtualDevice(uint64_t seed = 1) : m_dice(seed) {}

    void Advance(double seconds);
    void SetUtcTicks(int64_t ticks) { m_utcTicks = ticks; }
    void SetDice(Dice* dice) { m_scripted = dice; }

    int64_t UtcTicks() const override { return m_utcTicks; }
    double Uptime() const override { return m_uptime; }
    Dice& GetDice() override { return m_scripted ? *m_scripted : m_dice; }
    void OpenUrl(const std::string& url) override { openedUrls.push_back(url); }
    void Quit() override { hasQuit = true; }
    void SetKeepAwake(bool awake) override { isKeptAwake = awake; }
    std::string GetClipboard() const override { return clipboard; }
    void SetClipboard(const std::string& text) override { clipboard = text; }

    std::vector<std::string> openedUrls;
    std::string clipboard;
    bool hasQuit = false;
    bool isKeptAwake = false;

  private:
    RandomDice m_dice;
    Dice* m_scripted = nullptr;
    // A server on a thread of its own may live by this clock, too.
    std::atomic<int64_t> m_utcTicks =
        637134336000000000;  // 2020-01-01, a day on which nothing special happens
    double m_uptime = 0;
};

}  // namespace engine
