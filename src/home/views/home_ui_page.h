#pragma once
#include "ui/base_page.h"

namespace game {

class Message;

// What lies at the top of both maps: the player himself, his currencies, and the buttons for what is new,
// helpful or paid.
class HomeUIPage : public BasePage {
  public:
    std::string GetPagePath() const override;

    void UpdateAvatarBar();
    // The home map and the level map show different currencies.
    void UpdateCurrencyBar(bool inAdventure);
    void UpdateButtonContent();

    void OnActivate() override;
    void OnStart() override;

  private:
    void AddListeners();
    void ShowLabels();
    void UpdateGiftBadge();

    void OnLevelUp(Message& message);
    void OnButtonsChanged(Message& message);
    void MoveAside(float x);
    void OnFightPrepare(Message& message);
    void OnFightComplete(Message& message);
    void OnLevelMapClicked(Message&) { UpdateCurrencyBar(true); }
    void OnHomeMapClicked(Message&) { UpdateCurrencyBar(false); }
    void OnEventTold(Message& message);

    int currencyBarState = -1;  // 0 on the home map, 1 on the level map
};

}  // namespace game
