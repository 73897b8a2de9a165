#include "gear/gear_sales.h"

#include <cmath>

#include "app/message_center.h"
#include "app/static_random.h"
#include "book/book_controller.h"
#include "engine/base/log.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/gear_stats.h"
#include "gear/gear_upgrades.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "proto/book_config.pb.h"
#include "proto/gear_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"

namespace game {
namespace {

using namespace Torvane::Game;
using Stars = PBGearStarLevelCoefficientConfig;

constexpr int32_t ALL = 10000;  // chances and shares of sales are parts of it

bool Contains(const Column<IntEntry>& list, int32_t value) {
    for (const IntEntry& entry : list)
        if (entry.value() == value) return true;
    return false;
}

}  // namespace

int32_t GearSales::GetBackChance(int32_t starLevel) const {
    for (const PBPrivilegeConfig* privilege :
         player<BookController>().FindPrivilege(PrivilegeType::GEAR_SELL_BACK)) {
        const int32_t chance = Column(privilege->privilegeparameterb()).Get(0);
        if (chance >= 1 && Contains(Column(privilege->privilegeparametera()), starLevel)) return chance;
    }
    return 0;
}

GearSales::Amounts GearSales::GetSellGearBackMaterial(const PBGearConfig& config, int32_t starLevel) const {
    const auto* stars = GetConfig<Stars>(starLevel);
    if (!stars || GetBackChance(starLevel) < 1) return {};
    return GetGearMaterial(config.geartypeid(), Column(stars->gearrecyclecurrencynum()));
}

GearSales::Amounts GearSales::GetSellGearPrice(const PBGearConfig& config, int32_t level, int32_t starLevel,
                                               bool checkBack) const {
    const auto* stars = GetConfig<Stars>(starLevel);
    const auto* levelRow = GetConfig<PBGearLevelConfig>(level);
    double gold = 0;
    if (stars) gold = stars->gearrecyclegoldbasenum();
    if (stars && levelRow) gold += levelRow->gearrecyclegoldnum() * stars->gearrecyclegoldcoefficient();
    const auto bonuses = player<BookController>().FindPrivilege(PrivilegeType::GEAR_SELL);
    if (!bonuses.empty())
        gold += std::floor(gold * Column(bonuses.front()->privilegeparametera()).Get(0) / ALL);

    Amounts proceeds{{CurrencyType::COIN, gold}};
    const int32_t chance = checkBack ? GetBackChance(starLevel) : 0;
    if (chance >= 1 && StaticRandom::Next(ALL) <= chance)
        Util::AddSecondDictionaryIntoFirst(proceeds, GetSellGearBackMaterial(config, starLevel));
    return proceeds;
}

GearSales::Amounts GearSales::GetGearCurrency(int32_t gearId, int32_t level, int32_t starLevel,
                                              bool checkBack) const {
    const auto* config = GetConfig<PBGearConfig>(gearId);
    if (!config) return {};
    return GetSellGearPrice(*config, level, starLevel < 1 ? config->gearstarlevel() : starLevel, checkBack);
}

GearSales::Amounts GearSales::GetGearCurrency(const std::string& instanceId) const {
    const auto gear = player<GearController>().FindGearModelByInstanceId(instanceId);
    return gear ? GetGearCurrency(gear->Id, gear->GearLevel, gear->GearStarLevel, false) : Amounts();
}

GearSales::Amounts GearSales::GetGearBackMaterial(const std::string& instanceId) const {
    const auto gear = player<GearController>().FindGearModelByInstanceId(instanceId);
    const auto* config = gear ? GetConfig<PBGearConfig>(gear->Id) : nullptr;
    return config ? GetSellGearBackMaterial(*config, gear->GearStarLevel) : Amounts();
}

GearSales::Amounts GearSales::SellGear(const std::string& instanceId) {
    const auto gear = player<GearController>().FindGearModelByInstanceId(instanceId);
    if (!gear) {
        engine::LogError("there is no gear to sell with the id " + instanceId);
        return {};
    }
    const SaveScope scope(player().UserId());
    player<GearController>().RemoveGearFromPackage(gear);
    player<GearStats>().DeleteGearStatsInfo(instanceId);
    const Amounts proceeds = GetGearCurrency(gear->Id, gear->GearLevel, gear->GearStarLevel, true);
    player<Wallet>().EarnCurrency(CurrencyPriceModel(proceeds), true);
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_SellGear_Success, &player()));
    return proceeds;
}

}  // namespace game
