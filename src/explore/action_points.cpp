#include "explore/action_points.h"

#include <algorithm>

#include "app/fixed_rules.h"
#include "explore/explore_controller.h"
#include "net/api_manager.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/game_actions.h"
#include "player/timed_checks.h"
#include "player/timer_record_model.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "player/wallet.h"
#include "proto/explore_config.pb.h"
#include "proto/messages.pb.h"
#include "storage/column.h"
#include "storage/save_scope.h"

namespace game {
namespace {

constexpr double YEAR = 31'536'000;    // seconds
constexpr double OFTEN = 500;          // milliseconds
constexpr int32_t DEFAULT_PRICE = 50;  // before the first land

}  // namespace

double ActionPoints::GetActionPointRecoverTime() const {
    const auto* area = player<ExploreController>().GetNewestArea();
    return area && area->recovertime() > 0 ? area->recovertime() * 60.0 : YEAR;
}

void ActionPoints::CheckActionPointTimer() {
    if (model().newestExploreAreaId < 1) return;
    TimedChecks& timers = player<TimedChecks>();
    timers.OnTimerEventHandler(TimerTypes::ACTION_POINT_RECOVERY);
    timers.ResumeOrStart(TimerTypes::ACTION_POINT_RECOVERY, GetActionPointRecoverTime(), OFTEN);
}

void ActionPoints::HandleActionPointBusinessLogic(int32_t finishedTimes) {
    Wallet& wallet = player<Wallet>();
    const CustomDouble missing = model().apLimit - wallet.GetCurrencyCount(CurrencyType::ACTION_POINT);
    if (finishedTimes < 1 || missing <= 0) return;
    wallet.EarnCurrency(CurrencyType::ACTION_POINT, std::min(missing, CustomDouble(finishedTimes)), true);
}

int32_t ActionPoints::GetPurchasePrice() const {
    const auto* area = player<ExploreController>().GetNewestArea();
    if (!area) return DEFAULT_PRICE;
    return Column(area->purchaseprice()).Get(std::min(model().apPurchaseCount, area->purchasenum() - 1));
}

bool ActionPoints::CanBuy() const {
    const auto* area = player<ExploreController>().GetNewestArea();
    const char* reason = nullptr;
    if (!area || model().apPurchaseCount >= area->purchasenum())
        reason = "adventure.tip.noApPurchaseCount";
    else if (player<Wallet>().IsCurrencyFull(CurrencyType::ACTION_POINT))
        reason = "adventure.tip.apFull";
    if (reason) ShowTips(reason);
    return !reason;
}

void ActionPoints::Buy(std::function<void()> onBought) {
    if (!CanBuy()) return;
    const int32_t price = GetPurchasePrice();
    const auto buy = [self = engine::Ref(this), price, onBought](const Response& response) {
        if (!self || !response.isSuccess || !self->CanBuy()) return;
        Wallet& wallet = self->player<Wallet>();
        if (price != self->GetPurchasePrice() || !wallet.AffordSpendCurrency(CurrencyType::GEM, price))
            return;
        const SaveScope scope(self->player().UserId());
        wallet.SpendCurrency(CurrencyType::GEM, price, true);
        wallet.EarnCurrency(CurrencyType::ACTION_POINT, ACTION_POINT_PER_PURCHASE_GET_COUNT, true);
        ++self->model().apPurchaseCount;
        SaveUserModelOnly(self->model());
        onBought();
    };
    const auto ask = [self = engine::Ref(this), buy] {
        if (self)
            self->player<GameActions>().Send(APIManager::Request_ExploreBuyVitality,
                                             marchlit::protobuf::ExpeditionBuyVitalityRequest(), buy);
    };
    player<Wallet>().AffordSpendCurrencyWithSubmit(CurrencyType::GEM, price, ask, FixedRules::ASKS_FROM);
}

}  // namespace game
