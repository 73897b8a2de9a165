#include "ui/ui_player.h"

#include "player/user_context.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "tutorial/tutorial_model.h"

namespace game {
namespace {

// His state answers.
class SignedInPlayer : public UiPlayer {
  public:
    bool IsMainTutorialFinished() const override {
        const auto& tutorial = AppState::CurrentUserContext()->model().tutorialModel;
        return tutorial && tutorial->TutorialFinished;
    }
    bool CanAfford(const CurrencyPriceModel& price) const override {
        return player<Wallet>().AffordSpendCurrency(price);
    }
};

SignedInPlayer s_signedIn;

}  // namespace

UiPlayer* UiPlayer::Current() {
    if (s_current) return s_current;
    return AppState::CurrentUserContext() ? &s_signedIn : nullptr;
}

}  // namespace game
