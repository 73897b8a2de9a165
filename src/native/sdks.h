#pragma once
#include <functional>
#include <memory>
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

// Films that pay a reward to whoever watches them to the end.
class AdSdk {
  public:
    class Film {
      public:
        virtual ~Film() = default;
        virtual bool IsLoaded() const = 0;
        virtual void Show() = 0;
    };
    // What becomes of a film. The service may tell it on any thread.
    struct FilmEvents {
        std::function<void()> loaded, failedToLoad;
        std::function<void()> opening, failedToShow, rewardEarned, closed;
    };

    virtual ~AdSdk() = default;
    virtual void Init(std::function<void()> onComplete) = 0;
    virtual std::unique_ptr<Film> Load(const std::string& unitId, FilmEvents events) = 0;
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
    void Init(std::function<void()> onComplete) override { onComplete(); }
    std::unique_ptr<Film> Load(const std::string& unitId, FilmEvents events) override {
        units.push_back(unitId);
        isReady ? events.loaded() : events.failedToLoad();
        return std::make_unique<ScriptedFilm>(*this, isReady, std::move(events));
    }

    // Takes the film's place on the screen and tells whether it was watched to its end. Without one, that is
    // known at once.
    std::function<void(std::function<void(bool isWatchedToTheEnd)> onClosed)> screen;
    std::vector<std::string> units;  // those that were loaded
    bool isReady = true;
    bool canShow = true;
    bool isWatchedToTheEnd = true;

  private:
    struct ScriptedFilm : Film {
        ScriptedFilm(const ScriptedAdSdk& sdk, bool isLoaded, FilmEvents events)
            : sdk(sdk), isLoaded(isLoaded), events(std::move(events)) {}
        bool IsLoaded() const override { return isLoaded; }
        void Show() override {
            if (!sdk.canShow) return events.failedToShow();
            events.opening();
            const auto close = [told = events](bool isWatched) {
                if (isWatched) told.rewardEarned();
                told.closed();
            };
            sdk.screen ? sdk.screen(close) : close(sdk.isWatchedToTheEnd);
        }

        const ScriptedAdSdk& sdk;
        bool isLoaded;
        FilmEvents events;
    };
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
