#include "ads/ad_controller.h"

#include "ads/rewarded_video_ctrl.h"
#include "app/app_state.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "app/settings.h"
#include "app/texts.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/wallet.h"
#include "startup/app_prompts.h"
#include "store/month_card.h"

namespace game {
namespace {

constexpr const char* NAME = "AdController";
constexpr double GEM_REWARD_EACH_AD = 10'000;

void TellAvailability(bool isAvailable) {
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Ads_StateRefresh)
                                   .Add(Identifies::ADS_AVAILABLE_STATE, isAvailable));
}

bool NeedsNoVideo() { return AppState::CurrentUserContext() && player<MonthCard>().IsSuperMonthCardUser(); }

void TellEnd(AdController& ads, AdVideoType videoType, bool isRewarded,
             const std::function<void(bool)>& onEnded) {
    if (isRewarded) {
        if (videoType == AdVideoType::Gem && AppState::CurrentUserContext())
            player<Wallet>().EarnCurrency(CurrencyType::GEM, GEM_REWARD_EACH_AD, true);
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_Ads_WatchedRewardVideo, &ads)
                                       .Add(Identifies::ADS_TYPE, videoType));
    }
    if (onEnded) onEnded(isRewarded);
    TellAvailability(ads.HasAd());
}

}  // namespace

AdController& AdController::Instance() {
    static AdController s_controller;
    return s_controller;
}

// It outlives all scenes: a film may take longer than a page.
RewardedVideoCtrl* AdController::GetVideos() {
    if (m_videos || Settings::IsOn("ads.disabled")) return m_videos.Get();
    m_videoType = AdVideoType::None;
    engine::Node* node = engine::Node::Create(NAME);
    node->KeepAcrossScenes();
    m_videos = node->Add<RewardedVideoCtrl>();
    m_videos->OnRewardedVideoAdClosedEvent.Add(
        engine::Delegate<void(bool)>::To<&AdController::OnRewardedVideoClosed>(this));
    m_videos->OnRewardedVideoAvailabilityChangedEvent.Add(
        engine::Delegate<void(bool)>::To<&AdController::OnRewardedVideoLoaded>(this));
    return m_videos.Get();
}

bool AdController::HasAd() {
    if (NeedsNoVideo()) return true;
    return !Settings::IsOn("ads.disabled") && GetVideos()->IsRewardedVideoAvailable();
}

void AdController::ShowAd(AdVideoType videoType, std::function<void(bool isRewarded)> onEnded) {
    if (NeedsNoVideo()) return TellEnd(*this, videoType, true, onEnded);
    const bool isPlaying = m_videos && m_videoType != AdVideoType::None;
    if (isPlaying || !HasAd()) {
        if (!isPlaying) Dialogs::Current().ShowTips(GetText("No advertise yet"));
        if (onEnded) onEnded(false);
        return;
    }
    AttController::CheckAttAlertPageDisplay([this, videoType, onEnded = std::move(onEnded)] {
        m_videoType = videoType;
        m_onEnded = onEnded;
        AppState::closeMemberLogin = true;  // the player doesn't leave the game for a film
        GetVideos()->ShowRewardedVideo();
    });
}

void AdController::OnRewardedVideoClosed(bool isWatched) {
    const AdVideoType videoType = std::exchange(m_videoType, AdVideoType::None);
    const auto onEnded = std::exchange(m_onEnded, {});
    TellEnd(*this, videoType, isWatched, onEnded);
    engine::Engine::Current().GetRoutines().Start(WaitForOpenMemberLoginFlag());
}

void AdController::OnRewardedVideoLoaded(bool isAvailable) { TellAvailability(isAvailable); }

engine::Routine AdController::WaitForOpenMemberLoginFlag() {
    co_await engine::RealSeconds(1);
    if (m_videoType == AdVideoType::None) AppState::closeMemberLogin = false;
}

}  // namespace game
