#pragma once
#include "player/user_context.h"
#include "ui/page_controller.h"
#include "ui/ui_player.h"

namespace game {

// What the screens keep of the signed-in player for as long as he is: what the back key does, which pop-ups
// wait, and who answers the buttons' questions.
class UiSession : public UserGroup, public UiPlayer {
  public:
    explicit UiSession(UserContext& player);
    ~UiSession() override;

    bool IsMainTutorialFinished() const override;
    bool CanAfford(const CurrencyPriceModel& price) const override;

  private:
    PageController m_pageController;
};

}  // namespace game
