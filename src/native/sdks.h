#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace game {

// The services of other makers that the app talks to, each by the few things that the game asks of it. On a
// computer a stand-in takes each one's place, which remembers what it was told and does as a test has said.

class SocialSdk {
  public:
    virtual ~SocialSdk() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Init(std::function<void()> onComplete) = 0;
    virtual void ActivateApp() = 0;  // the app was opened, or came back
};

class AnalyticsSdk {
  public:
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    virtual ~AnalyticsSdk() = default;
    // Whether the service can run on this phone, told later, perhaps on another thread.
    virtual void CheckDependencies(std::function<void(bool isAvailable)> onComplete) = 0;
    virtual void LogEvent(const std::string& eventName, const Parameters& parameters) = 0;
};

class AdSdk {
  public:
    virtual ~AdSdk() = default;
    virtual bool IsVideoReady() const = 0;
    // Tells whether the player has seen it to its end.
    virtual void ShowVideo(std::function<void(bool isRewarded)> onClosed) = 0;
};

class ScriptedSocialSdk : public SocialSdk {
  public:
    bool IsInitialized() const override { return isInitialized; }
    void Init(std::function<void()> onComplete) override {
        isInitialized = true;
        onComplete();
    }
    void ActivateApp() override { ++activations; }

    bool isInitialized = false;
    int activations = 0;
};

class ScriptedAnalyticsSdk : public AnalyticsSdk {
  public:
    void CheckDependencies(std::function<void(bool)> onComplete) override { onComplete(isAvailable); }
    void LogEvent(const std::string& eventName, const Parameters& parameters) override {
        if (events.size() >= MOST_EVENTS) events.erase(events.begin());
        events.emplace_back(eventName, parameters);
    }

    static constexpr size_t MOST_EVENTS = 100;
    bool isAvailable = true;
    std::vector<std::pair<std::string, Parameters>> events;  // the latest
};

class ScriptedAdSdk : public AdSdk {
  public:
    bool IsVideoReady() const override { return isReady; }
    void ShowVideo(std::function<void(bool)> onClosed) override { onClosed(isWatchedToTheEnd); }

    bool isReady = true;
    bool isWatchedToTheEnd = true;
};

// Those in use.
struct Sdks {
    static inline ScriptedSocialSdk scriptedSocial;
    static inline ScriptedAnalyticsSdk scriptedAnalytics;
    static inline ScriptedAdSdk scriptedAds;

    static inline SocialSdk* social = &scriptedSocial;
    static inline AnalyticsSdk* analytics = &scriptedAnalytics;
    static inline AdSdk* ads = &scriptedAds;
};

// Tells the makers how the game is played.
class AnalyticsManager {
  public:
    static void LogEvent(const std::string& eventName, const AnalyticsSdk::Parameters& parameters = {}) {
        Sdks::analytics->LogEvent(eventName, parameters);
    }
};

}  // namespace game
