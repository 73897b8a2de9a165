#include "levelmap/stamina.h"

#include <algorithm>

#include "ads/ad_controller.h"
#include "app/fixed_rules.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "net/api_manager.h"
#include "player/currency_type.h"
#include "player/day_change.h"
#include "player/flag_model.h"
#include "player/stored_feature.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "player/wallet.h"
#include "proto/steps_config.pb.h"
#include "steps/energy.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"

namespace game {

using Torvane::Game::PBConsumptionConfig;

void Stamina::Earn() {
    player<Wallet>().EarnCurrency(CurrencyType::STAMINA, FixedRules::STAMINA_BOUGHT, true);
}

// --------------------------------------------------------------------------------------------------- buying

int32_t Stamina::GetPurchaseToday() const {
    const FlagModel& flags = model().flagModel;
    return flags.buyStaminaDay == player<DayChange>().GetDay() ? std::max(flags.buyStaminaTimes, 1) : 1;
}

// Beyond the last price, it stays the same.
int32_t Stamina::GetPrice() const {
    const int32_t last = GetAllConfigs<PBConsumptionConfig>().Count();
    const auto* row = GetConfig<PBConsumptionConfig>(std::min(GetPurchaseToday(), last));
    return row ? row->extrastaminaprice() : 0;
}

bool Stamina::BuyStamina() {
    if (!player<Wallet>().AffordSpendCurrency(CurrencyType::GEM, GetPrice())) return false;
    APIManager::Request_StaminaBuy([self = engine::Ref(this)](const Response& response) {
        if (self && response.isSuccess) self->OnBought();
    });
    return true;
}

// By now another purchase may have raised the price.
void Stamina::OnBought() {
    const int32_t price = GetPrice();
    if (!player<Wallet>().AffordSpendCurrency(CurrencyType::GEM, price)) return;
    const SaveScope scope(player().UserId());
    FlagModel& flags = model().flagModel;
    flags.buyStaminaTimes = GetPurchaseToday() + 1;
    flags.buyStaminaDay = player<DayChange>().GetDay();
    STORED_FLAGS.save(model());
    player<Wallet>().SpendCurrency(CurrencyType::GEM, price, false);
    Earn();
    MessageCenter::SendMessage(
        TypableMessage(MessageType::Model_PurchaseStaminaSuccess).Add(Identifies::PURCHASE_PRICE, price));
}

// -------------------------------------------------------------------------------------------------- a video

bool Stamina::WatchForStamina() {
    if (!player<Energy>().CanGetStaminaFromWatchAd()) return false;
    AdController::Instance().ShowAd(AdVideoType::Stamina, [self = engine::Ref(this)](bool isRewarded) {
        if (!self || !isRewarded) return;
        APIManager::Request_StaminaWatchADs([self](const Response& response) {
            if (self && response.isSuccess) self->OnWatched();
        });
    });
    return true;
}

void Stamina::OnWatched() {
    FlagModel& flags = model().flagModel;
    if (flags.watchAdDayForStamina == player<DayChange>().GetDay()) return;
    const SaveScope scope(player().UserId());
    flags.watchAdDayForStamina = player<DayChange>().GetDay();
    STORED_FLAGS.save(model());
    Earn();
}

// ------------------------------------------------------------------------------------------ a higher limit

bool Stamina::CanUpgradeLimit() const {
    return model().staminaLimit < FixedRules::STAMINA_HIGHEST_LIMIT &&
           player<Wallet>().AffordSpendCurrency(CurrencyType::GEM, FixedRules::STAMINA_LIMIT_PRICE);
}

bool Stamina::UpgradeStaminaLimit() {
    if (!CanUpgradeLimit()) return false;
    APIManager::Request_StaminaUpgradeLimit([self = engine::Ref(this)](const Response& response) {
        if (self && response.isSuccess && self->CanUpgradeLimit()) self->OnLimitUpgraded();
    });
    return true;
}

void Stamina::OnLimitUpgraded() {
    const SaveScope scope(player().UserId());
    model().staminaLimit += FixedRules::STAMINA_LIMIT_STEP;
    SaveUserModelOnly(model());
    player<Wallet>().SpendCurrency(CurrencyType::GEM, FixedRules::STAMINA_LIMIT_PRICE, true);
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_UpgradeStaminaLimit)
                                   .Add(Identifies::PURCHASE_PRICE, FixedRules::STAMINA_LIMIT_PRICE));
}

}  // namespace game
