#pragma once
#include <array>
#include <memory>

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "engine/scene/routine.h"
#include "native/sdks.h"

namespace game {

// Keeps rewarded films ready: while one plays, the next one loads. What the makers' service reports, on
// whatever thread, its listeners hear in the next frame. Only AdController talks to it.
class RewardedVideoCtrl : public engine::Component {
  public:
    engine::Event<> OnRewardedVideoAdOpenedEvent;
    // Whether the film was watched to its end. Also told, with false, of one that couldn't be shown.
    engine::Event<bool> OnRewardedVideoAdClosedEvent;
    engine::Event<bool> OnRewardedVideoAvailabilityChangedEvent;

    bool IsRewardedVideoAvailable() const { return GetLoadedRewardedAdIndex() >= 0; }
    void ShowRewardedVideo();

    void OnCreate() override;
    void OnFrame() override { HearReports(); }

  private:
    struct Reports;

    void HearReports();
    void CreateAndLoadRewardedAd();
    int GetLoadedRewardedAdIndex() const;
    void EndShowing(bool isWatched);
    engine::Routine ReloadRewardAd();

    std::shared_ptr<Reports> m_reports;  // the service may report to it longer than this lives
    std::array<std::unique_ptr<AdSdk::Film>, 2> m_films;
    int m_shown = -1;  // the place of the film that was shown last
    bool m_inReload = false;
};

}  // namespace game
