/*
 * Answers for the device in use: the host computer, through SDL and the system clocks, or
 * whichever device a scope has put in its place. One pointer holds the replacement, and each scope
 * keeps the value it found there, so nested scopes must end in the reverse order of their start.
 * The virtual device's two clocks move forward together by a given number of seconds.
 */
#include "engine/base/device.h"

#include <SDL.h>
#include <time.h>

#include <chrono>

#include "engine/base/dice.h"
#include "engine/base/log.h"
#include "engine/base/virtual_device.h"

namespace engine {
namespace {

constexpr int64_t TICKS_PER_SECOND = 10'000'000;
// The 719,162 days from the first of January of year 1 to that of 1970, in ticks.
constexpr int64_t UNIX_EPOCH_TICKS = 621'355'968'000'000'000;

// The computer that the game runs on, presenting itself as a phone.
class HostDevice : public Device {
  public:
    int64_t UtcTicks() const override {
        using Tick = std::chrono::duration<int64_t, std::ratio<1, TICKS_PER_SECOND>>;
        const auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
        return UNIX_EPOCH_TICKS + std::chrono::duration_cast<Tick>(sinceEpoch).count();
    }
    double Uptime() const override { return GetRunningSeconds() - m_start; }
    Dice& GetDice() override { return m_dice; }
    void OpenUrl(const std::string& url) override {
        if (SDL_OpenURL(url.c_str()) != 0) LogWarning("the system can't open links");
    }
    void Quit() override {
        // This only queues an event; the call returns and the process runs on until the event is
        // read and acted on.
        SDL_Event event{};
        event.type = SDL_QUIT;
        SDL_PushEvent(&event);
    }
    void SetKeepAwake(bool awake) override { awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }
    std::string GetClipboard() const override {
        char* text = SDL_GetClipboardText();
        // A string can't be made from null. The copy is taken first because SDL's buffer belongs
        // to the caller and is freed next.
        std::string copy = text ? text : "";
        SDL_free(text);
        return copy;
    }
    void SetClipboard(const std::string& text) override { SDL_SetClipboardText(text.c_str()); }

  private:
    // The usual steady clock stands still while the computer sleeps.
    static double GetRunningSeconds() {
        timespec time{};
        clock_gettime(CLOCK_BOOTTIME, &time);
        return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
    }

    double m_start = GetRunningSeconds();
    RandomDice m_dice;
};

Device* s_current = nullptr;

}  // namespace

Device& Device::Current() {
    // Built at the first call that gets here, then kept until the process ends.
    static HostDevice host;
    return s_current ? *s_current : host;
}

DeviceScope::DeviceScope(Device& device) : m_previous(s_current) { s_current = &device; }
DeviceScope::~DeviceScope() { s_current = m_previous; }

void VirtualDevice::Advance(double seconds) {
    m_uptime += seconds;
    // Rounded, not cut, so that a product just below a whole tick doesn't lose it; 0.5 seconds add
    // 5,000,000 ticks.
    m_utcTicks += int64_t(std::llround(seconds * double(TICKS_PER_SECOND)));
}

}  // namespace engine
