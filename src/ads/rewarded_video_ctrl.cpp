#include "ads/rewarded_video_ctrl.h"

#include <atomic>

#include "app/settings.h"
#include "engine/base/log.h"

namespace game {
namespace {

constexpr double RELOAD_SECONDS = 10;

}  // namespace

// What the service has reported since the last frame.
struct RewardedVideoCtrl::Reports {
    std::atomic<bool> isReady, isLoaded, hasFailedToLoad, isOpening, hasFailedToShow, isRewarded, isClosed;
};

void RewardedVideoCtrl::OnCreate() {
    m_reports = std::make_shared<Reports>();
    Sdks::ads->Init([reports = m_reports] { reports->isReady = true; });
    HearReports();
}

// Into the place of the film that was shown last, or the other one while that plays.
void RewardedVideoCtrl::CreateAndLoadRewardedAd() {
    m_inReload = false;
    const auto note = [reports = m_reports](std::atomic<bool> Reports::*what) {
        return [reports, what] { (*reports).*what = true; };
    };
    const std::string unit = Settings::Get(Settings::IsOn("app.development") ? "ads.testUnit" : "ads.unit");
    m_films[m_shown == 0 ? 1 : 0] = Sdks::ads->Load(unit, {.loaded = note(&Reports::isLoaded),
                                                           .failedToLoad = note(&Reports::hasFailedToLoad),
                                                           .opening = note(&Reports::isOpening),
                                                           .failedToShow = note(&Reports::hasFailedToShow),
                                                           .rewardEarned = note(&Reports::isRewarded),
                                                           .closed = note(&Reports::isClosed)});
}

int RewardedVideoCtrl::GetLoadedRewardedAdIndex() const {
    for (int i = 0; i < int(m_films.size()); ++i)
        if (m_films[size_t(i)] && m_films[size_t(i)]->IsLoaded()) return i;
    return -1;
}

void RewardedVideoCtrl::ShowRewardedVideo() {
    const int index = GetLoadedRewardedAdIndex();
    if (index < 0) return;
    m_shown = index;
    m_reports->isRewarded = false;
    m_films[size_t(index)]->Show();
}

void RewardedVideoCtrl::EndShowing(bool isWatched) {
    if (m_shown >= 0) m_films[size_t(m_shown)].reset();
    OnRewardedVideoAdClosedEvent.Invoke(isWatched);
}

void RewardedVideoCtrl::HearReports() {
    const auto take = [&](std::atomic<bool> Reports::*what) { return ((*m_reports).*what).exchange(false); };
    if (take(&Reports::isReady)) CreateAndLoadRewardedAd();
    if (take(&Reports::isLoaded)) OnRewardedVideoAvailabilityChangedEvent.Invoke(true);
    if (take(&Reports::isOpening)) {
        OnRewardedVideoAdOpenedEvent.Invoke();
        CreateAndLoadRewardedAd();
    }
    if (take(&Reports::isClosed)) EndShowing(take(&Reports::isRewarded));
    if (take(&Reports::hasFailedToShow)) {
        engine::LogWarning("a rewarded video can't be shown");
        EndShowing(false);
        CreateAndLoadRewardedAd();
    }
    if (take(&Reports::hasFailedToLoad) && !m_inReload) Run(ReloadRewardAd());
}

engine::Routine RewardedVideoCtrl::ReloadRewardAd() {
    m_inReload = true;
    co_await engine::RealSeconds(RELOAD_SECONDS);
    if (!IsRewardedVideoAvailable()) CreateAndLoadRewardedAd();
    m_inReload = false;
}

}  // namespace game
