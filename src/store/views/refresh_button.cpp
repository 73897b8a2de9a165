#include "store/views/refresh_button.h"

#include "app/count_down.h"
#include "app/texts.h"
#include "engine/scene/node.h"
#include "engine/ui/text.h"
#include "player/currency_price_model.h"
#include "player/currency_type.h"
#include "player/timed_checks.h"
#include "player/timer_record_model.h"
#include "store/item_store_controller.h"
#include "ui/buttons/common_button.h"

namespace game {
namespace {

std::string GetTimeLeft(const ShopRules& rules) {
    const auto* record = rules.timer ? player<TimedChecks>().GetTimerRecord(rules.timer) : nullptr;
    if (!record) return "";
    return GetText("shop.label.time", Util::ToCountDownFormatString(record->remainSeconds()));
}

}  // namespace

void RefreshButton::Show(engine::Node& view, Shop shop) {
    auto* button = view.Find<CommonButton>(PATH);
    if (!button) return;
    const ShopRules& rules = GetShopRules(shop);
    if (auto* time = rules.timer ? view.Find<engine::Text>("renewal/time") : nullptr)
        time->SetText(GetTimeLeft(rules));
    const bool isFree = player<ItemStoreController>().IsRefreshFree(shop);
    if (engine::Node* badge = view.Find("renewal/refresh_badge")) badge->SetActive(isFree);
    button->Init({.isAvailable = true, .isGreenBackgound = true});
    if (isFree) return button->SetLabel(GetText("rpg.common.refresh"));
    button->SetTitle(GetText("rpg.common.refresh"), 24, false);
    CurrencyPriceModel price;
    price.Set(CurrencyType::GEM, rules.refreshPrice);
    button->SetPrice(price, "FFFFFFFF", "EE6E24FF");
}

}  // namespace game
