#include "gear/gear_bag_extension.h"

#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "gear/gear_controller.h"
#include "net/api_manager.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "player/wallet.h"
#include "proto/gear_config.pb.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"

namespace game {
namespace {

const Torvane::Game::PBExtraBagSlotConfig* FindNextPurchase(const UserModel& user) {
    return GetConfig<Torvane::Game::PBExtraBagSlotConfig>(user.GearpackBuySlotTimes + 1);
}

}  // namespace

bool GearBagExtension::CanExtend() const { return FindNextPurchase(model()) != nullptr; }

void GearBagExtension::AskForGearPackageFullHandle(const Action& action) {
    if (player<GearController>().CheckGearPackageAwable(1) || !CanExtend()) return action();
    Dialogs::Current().Ask({.title = GetText("alert.gearExtended.title"),
                            .text = GetText("alert.gearExtended.desc"),
                            .yes =
                                [self = engine::Ref(this), action] {
                                    if (self) self->AskToExtend(action);
                                },
                            .no = action,
                            .yesText = GetText("alert.gearExtended.ok"),
                            .noText = GetText("alert.gearExtended.cancel")});
}

void GearBagExtension::AskToExtend(const Action& onExtended) {
    const auto* next = FindNextPurchase(model());
    if (!next) return;
    CurrencyPriceModel price;
    price.Set(CurrencyType::GEM, next->bagslotprice());
    Dialogs::Current().Ask({.title = GetText("gear.extended.title"),
                            .text = GetText("gear.extended.sure.desc", next->bagslotnum()),
                            .yes =
                                [self = engine::Ref(this), onExtended] {
                                    if (self) self->Buy(onExtended);
                                },
                            .price = price});
}

void GearBagExtension::Buy(const Action& onExtended) {
    const auto* next = FindNextPurchase(model());
    if (!next) return;
    player<Wallet>().WhetherNeedsAskToBuyCurrency(
        CurrencyType::GEM, next->bagslotprice(), [self = engine::Ref(this), onExtended] {
            APIManager::Request_GearUpgradeBagSlot([self, onExtended](const Response& response) {
                if (self && response.isSuccess) self->Extend(onExtended);
            });
        });
}

// By now he may have bought these places by another answer, or spent his gems.
void GearBagExtension::Extend(const Action& onExtended) {
    const auto* next = FindNextPurchase(model());
    if (!next || !player<Wallet>().AffordSpendCurrency(CurrencyType::GEM, next->bagslotprice())) return;
    {
        const SaveScope scope(player().UserId());
        ++model().GearpackBuySlotTimes;
        player<Wallet>().SpendCurrency(CurrencyType::GEM, next->bagslotprice(), true);
        player<GearController>().UnlockGearPackageSlot(next->bagslotnum());
        SaveUserModelOnly(model());
    }
    if (onExtended) onExtended();
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_ExtendedPackSlotSuccess)
                                   .Add(Identifies::PURCHASE_PRICE, CustomDouble(next->bagslotprice())));
}

}  // namespace game
