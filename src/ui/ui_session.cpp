#include "ui/ui_session.h"

#include "player/user_model.h"
#include "player/wallet.h"
#include "tutorial/tutorial_model.h"

namespace game {

UiSession::UiSession(UserContext& player) : UserGroup(player) { UiPlayer::SetCurrent(this); }
UiSession::~UiSession() {
    if (UiPlayer::Current() == this) UiPlayer::SetCurrent(nullptr);
}

bool UiSession::IsMainTutorialFinished() const { return model().tutorialModel->TutorialFinished; }
bool UiSession::CanAfford(const CurrencyPriceModel& price) const {
    return player<Wallet>().AffordSpendCurrency(price);
}

}  // namespace game
