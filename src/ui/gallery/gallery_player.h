#pragma once
#include "player/currency_price_model.h"
#include "ui/ui_session.h"

namespace game {

// Plays in the galleries, whoever has signed in. He is done with the tutorial, and rich enough for whatever
// costs no more than a thousand of each currency.
class GalleryPlayer : public UiPlayer {
  public:
    void SignIn() { SetCurrent(this); }
    ~GalleryPlayer() override {
        if (Current() == this) SetCurrent(AppState::CurrentUserContext() ? &player<UiSession>() : nullptr);
    }

    bool IsMainTutorialFinished() const override { return true; }
    bool CanAfford(const CurrencyPriceModel& price) const override {
        return !price.HasAnyCurrencyGreaterOrEqualTo(1001);
    }
};

}  // namespace game
