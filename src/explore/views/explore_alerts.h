#pragma once
#include "ui/alerts/base_alert_component.h"

namespace game {

class Message;

// What the two offers below have in common: they count down, and a new day brings new prices.
class ExploreAlert : public BaseAlertComponent {
  public:
    void OnActivate() override;

  private:
    void OnTimer(int) { UpdateContents(); }
    void OnDayChanged(Message&) { UpdateContents(); }
};

// Sells action points for gems, and tells when the next one comes back by itself.
class ActionPointAlert : public ExploreAlert {
  public:
    static void OpenAlert();

    void OnActivate() override;
    void UpdateContents() override;

  private:
    void OnOKButtonClicked();
};

// Changes all journeys that nobody has begun for gems, and tells when that happens by itself.
class ExploreRefreshAlert : public ExploreAlert {
  public:
    static void OpenAlert();

    void OnActivate() override;
    void UpdateContents() override;
};

}  // namespace game
