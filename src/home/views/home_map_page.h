#pragma once
#include <cstdint>

#include "app/date_time.h"
#include "engine/base/geometry.h"
#include "ui/base_page.h"

namespace game {

enum class ViewItemType : int32_t;
class HomeButton;
class HomeMapTowerReward;
class Message;

enum class EnvironmentState { Dust = 0, Green = 1 };

// The first thing that the player sees, and what he always comes back to: the tower, which shows how far he
// has walked today, and the buildings around it, which lead into the game. The land is dusty until he has
// walked 10,000 steps, and green from then on.
class HomeMapPage : public BasePage {
  public:
    std::string GetPagePath() const override;

    HomeButton* GetHomeButton(ViewItemType type);
    // All of it for a day, with the offer to convert steps that he hasn't used.
    void HandleSwitchToDate(DateTime date);
    void UpdateContents();
    void UpdateStepContents();
    void UpdateEnvironment(EnvironmentState state);
    void UpdateButtonContents();
    void UpdateBadge(int32_t badgeId);
    void OnClickButton(ViewItemType type);

    void PlayBuildingAnimation();
    void StopBuildingAnimation();

    void OnActivate() override;
    void OnStart() override;
    void PageWillAppear() override;
    void PageWillDisappear() override;
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;

  private:
    void AddListners();
    void AdjustForIPhoneX();
    HomeMapTowerReward* GetTowerReward();
    void SetTouchable(bool isTouchable);
    void SetCloudsPlaying(bool isPlaying);

    void OnFightPrepare(Message& message);
    void OnFightEnd(Message& message);
    void OnStepChanged(Message& message);
    void OnContentsChanged(Message&) { UpdateContents(); }
    void OnDayChanged(Message& message);
    void OnApplicationPauseStatusChanged(Message& message);
    void OnUpdateBadge(Message& message);
    void OnAdStateRefresh(Message& message);
    engine::Routine UpdateMineBadgeSoon();
    void OnReceiveCheckInStart(Message& message);
    void OnHeroStarupSuccess(Message& message);
    void OnCurrencyChanged(Message& message);

    EnvironmentState currentEnvState = EnvironmentState::Dust;
    engine::Vec2 m_rootLocalPosition;  // of the world, while no battle has moved it away
    engine::Vec2 m_previousFinger;
};

}  // namespace game
