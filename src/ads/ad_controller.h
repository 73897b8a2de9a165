#pragma once
#include <cstdint>
#include <functional>

#include "engine/base/trackable.h"
#include "engine/scene/node.h"
#include "engine/scene/routine.h"

namespace game {

class RewardedVideoCtrl;

// What a rewarded video pays for.
enum class AdVideoType : int32_t {
    None = 0,
    Gem = 1,
    Step = 2,
    Stamina = 3,
    MapReward = 4,
    HomeDiamond = 5,
    DailyHealth = 6,
    MiningRune = 7,
};

// Offers the player a video that pays a reward, for every feature alike. Whoever asked for it pays the reward
// when he hears that it was watched to the end.
class AdController : public engine::Trackable {
  public:
    static AdController& Instance();

    // Whether a video can be offered now: only then a feature shows its button.
    bool HasAd();
    // Shows one. `onEnded` hears once how it ended, also when none was shown at all. Everybody else hears of
    // a watched video by message Model_Ads_WatchedRewardVideo.
    void ShowAd(AdVideoType videoType, std::function<void(bool isRewarded)> onEnded = {});

  private:
    RewardedVideoCtrl* GetVideos();
    void OnRewardedVideoClosed(bool isWatched);
    void OnRewardedVideoLoaded(bool isAvailable);
    engine::Routine WaitForOpenMemberLoginFlag();

    engine::Ref<RewardedVideoCtrl> m_videos;
    AdVideoType m_videoType = AdVideoType::None;  // of the video that plays
    std::function<void(bool)> m_onEnded;
};

}  // namespace game
