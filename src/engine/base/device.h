#pragma once
#include <cstdint>
#include <filesystem>
#include <string>

namespace engine {

class Dice;

enum class Reachability { None = 0, MobileData = 1, LocalNetwork = 2 };

// Everything the game may ask about the phone it runs on: clocks, time zone, chance, screen, folders and a
// few services. Rules take these facts from here and from nowhere else, so a test decides what day it is,
// where the player lives and how the dice fall.
struct DeviceFacts {
    std::string platform = "Android";
    std::string deviceId;
    std::string model = "Desktop";
    std::string deviceName = "Desktop";
    std::string systemVersion;
    std::string appVersion = "1.0.0";
    std::string bundleIdentifier = "com.marchlit.quest";
    std::string systemLanguage =
        "English";                 // the language's English name, as the localisation folders have it
    std::string timeZone = "UTC";  // its name in the time-zone database
    int sdkLevel = 30;
    int screenWidth = 750;
    int screenHeight = 1334;
    Reachability reachability = Reachability::LocalNetwork;
    std::filesystem::path builtInFolder;  // what the app shipped with: read only
    std::filesystem::path dataFolder;     // kept until the app is removed
    std::filesystem::path cacheFolder;    // may be emptied by the system at any time
};

class Device {
  public:
    virtual ~Device() = default;

    DeviceFacts facts;

    // Universal time in ticks of 100 ns since the first of January of the year 1.
    virtual int64_t UtcTicks() const = 0;
    // Seconds since the process started; never runs backwards.
    virtual double Uptime() const = 0;
    virtual Dice& GetDice() = 0;
    virtual void OpenUrl(const std::string& url) = 0;
    virtual void Quit() = 0;
    virtual void SetKeepAwake(bool awake) = 0;
    virtual std::string GetClipboard() const = 0;
    virtual void SetClipboard(const std::string& text) = 0;

    // The device in use. One is always there: the computer this runs on, unless a DeviceScope says otherwise.
    static Device& Current();
};

// Puts another device in the place of the current one for as long as the scope lives.
class DeviceScope {
  public:
    explicit DeviceScope(Device& device);
    DeviceScope(const DeviceScope&) = delete;
    ~DeviceScope();

  private:
    Device* m_previous;
};

}  // namespace engine
