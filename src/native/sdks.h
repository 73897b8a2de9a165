#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "analytics/analytics_manager.h"

namespace game {

// The services of other makers that the app talks to, each by the few things that the game asks of it. On a
// computer a stand-in takes each one's place, which remembers what it was told and does as a test has said.

class SocialSdk {
  public:
    virtual ~SocialSdk() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Init(std::function<void()> onComplete) = 0;
    virtual void ActivateApp() = 0;  // the app was opened, or came back

    // Who is signed in there; empty for nobody.
    virtual std::string GetUserId() const = 0;
    virtual void LogIn(std::function<void(const std::string& userId)> onDone) = 0;
    virtual void LogOut() = 0;
    // His name and picture as a JSON object; empty when it fails.
    virtual void GetProfile(std::function<void(const std::string& reply)> onReply) = 0;
};

// The phone's own service for players and their achievements.
class GameServiceSdk {
  public:
    virtual ~GameServiceSdk() = default;
    virtual bool IsAuthenticated() const = 0;
    // Tells who the player is; empty when he isn't signed in and doesn't want to be.
    virtual void Authenticate(std::function<void(const std::string& userId)> onDone) = 0;
    virtual void ReportProgress(const std::string& achievementId, double percent) = 0;
    virtual void ShowAchievements() = 0;  // on a screen of its own
};

class AnalyticsSdk {
  public:
    using Parameters = AnalyticsManager::Parameters;

    virtual ~AnalyticsSdk() = default;
    // The key says whose game this is.
    virtual void Start(const std::string& key) = 0;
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
    // By which advertisers know this phone; empty when the player keeps it to himself.
    virtual std::string GetAdvertisingId() const { return ""; }
    // Lets the phone ask the player whether advertisers may know him. One that never asks has its answer.
    virtual void RequestTracking(std::function<void()> onAnswered) { onAnswered(); }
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
    std::string GetUserId() const override { return signedIn; }
    void LogIn(std::function<void(const std::string&)> onDone) override { onDone(signedIn = account); }
    void LogOut() override { signedIn.clear(); }
    void GetProfile(std::function<void(const std::string&)> onReply) override { onReply(profile); }

    bool isInitialized = false;
    int activations = 0;
    std::string account;  // who signs in when he is asked; nobody on a computer
    std::string signedIn;
    std::string profile;
};

class ScriptedGameServiceSdk : public GameServiceSdk {
  public:
    bool IsAuthenticated() const override { return !account.empty(); }
    void Authenticate(std::function<void(const std::string&)> onDone) override { onDone(account); }
    void ReportProgress(const std::string& achievementId, double percent) override {
        progress[achievementId] = percent;
    }
    void ShowAchievements() override { ++timesShown; }

    std::string account;  // the player's; a computer has none
    std::map<std::string, double> progress;
    int timesShown = 0;
};

class ScriptedAnalyticsSdk : public AnalyticsSdk {
  public:
    void Start(const std::string& startKey) override { key = startKey; }
    void CheckDependencies(std::function<void(bool)> onComplete) override { onComplete(isAvailable); }
    void LogEvent(const std::string& eventName, const Parameters& parameters) override {
        if (events.size() >= MOST_EVENTS) events.erase(events.begin());
        events.emplace_back(eventName, parameters);
    }

    static constexpr size_t MOST_EVENTS = 100;
    std::string key;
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
    static inline ScriptedGameServiceSdk scriptedGameService;
    static inline ScriptedAnalyticsSdk scriptedAnalytics, scriptedSecondAnalytics;
    static inline ScriptedAdSdk scriptedAds;

    static inline SocialSdk* social = &scriptedSocial;
    static inline GameServiceSdk* gameService = &scriptedGameService;
    // The second one is told only once it has said that it can run on this phone.
    static inline AnalyticsSdk *analytics = &scriptedAnalytics, *secondAnalytics = &scriptedSecondAnalytics;
    static inline AdSdk* ads = &scriptedAds;
};

}  // namespace game
