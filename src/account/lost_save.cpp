#include "account/lost_save.h"

#include "account/views/delete_data_alert.h"
#include "app/texts.h"
#include "engine/base/static_state.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "ui/alerts/base_alert.h"

namespace game {
namespace {

constexpr int CONSOLATION = 200;  // gems

const engine::StaticState s_lostSaveState(engine::StaticState::OfSession, LostSave::isToBeTold);

// Pressed again before the alert has gone, it has nothing more to give.
void TakeConsolation() {
    if (!BaseAlert::IsAlertOpen(DeleteDataAlert::TAG)) return;
    BaseAlert::CloseAlert(DeleteDataAlert::TAG);
    player<Wallet>().EarnCurrency(CurrencyType::GEM, CONSOLATION, true);
}

}  // namespace

void LostSave::Tell() {
    if (!std::exchange(isToBeTold, false)) return;
    auto shown = std::make_shared<DeleteDataAlertModel>();
    shown->awards.rewards = {{Reward::RewardType::Currency, CurrencyType::GEM, CONSOLATION}};
    shown->okAction = &TakeConsolation;
    DeleteDataAlert::OpenAlert(GetText("alert.lostSave.title"), std::move(shown));
}

}  // namespace game
