#include "gear/gear_upgrades.h"

#include <algorithm>

#include "analytics/analytics_manager.h"
#include "app/message_center.h"
#include "book/book_controller.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "heroes/hero_model.h"
#include "net/api_manager.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/game_actions.h"
#include "player/stored_rows.h"
#include "player/wallet.h"
#include "proto/gear_config.pb.h"
#include "proto/messages.pb.h"
#include "proto/player_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/rows/gear_rows.h"
#include "storage/rows/hero_rows.h"
#include "tutorial/tutorial_model.h"

namespace game {
namespace {

using namespace Torvane::Game;
using Stars = PBGearStarLevelCoefficientConfig;

int32_t GetHighestPlayerLevel() { return GetAllConfigs<PBPlayerLevelConfig>().Count(); }

}  // namespace

CurrencyPriceModel::Amounts GetGearMaterial(int32_t gearTypeId, const Column<DoubleEntry>& amounts) {
    CurrencyPriceModel::Amounts material;
    const auto* type = GetConfig<PBGearTypeConfig>(gearTypeId);
    if (!type) return material;
    for (const IntEntry& currency : Column(type->gearupstarcurrencyids()))
        material[currency.value()] += amounts.Get(currency.key());
    return material;
}

std::shared_ptr<HeroModel> GearUpgrades::RefreshWearer(const GearModel& gear) const {
    const auto& heroes = model().OwnedHeros;
    const auto wearer =
        std::ranges::find_if(heroes, [&](const auto& hero) { return hero->Gears.IsGearWeared(&gear); });
    if (wearer == heroes.end()) return nullptr;
    (*wearer)->UpdateHoerModelCache();
    return *wearer;
}

// --- levels

int32_t GearUpgrades::GetGearDeltaLevelByPrivilege() const {
    return player<BookController>().GetSumOfPrivileges(PrivilegeType::GEAR_LEVEL);
}

int32_t GearUpgrades::GetGearLevelLimit(int32_t starLevel) const {
    const auto* stars = GetConfig<Stars>(starLevel);
    return stars ? stars->gearstarlimitgearlevel() + GetGearDeltaLevelByPrivilege() : 1;
}

CurrencyPriceModel GearUpgrades::GetGearUpdateLevelRequire(const GearModel& gear) const {
    const auto* level = GetConfig<PBGearLevelConfig>(gear.GearLevel);
    const auto* stars = GetConfig<Stars>(gear.GearStarLevel);
    CurrencyPriceModel price;
    price.Set(CurrencyType::COIN, level && stars ? level->gold() * stars->gearuplevelgoldcoefficient() : 0);
    return price;
}

bool GearUpgrades::IsAtLevelLimit(const GearModel& gear) const {
    return gear.GearLevel >= GetGearLevelLimit(gear.GearStarLevel) ||
           !GetConfig<PBGearLevelConfig>(gear.GearLevel + 1);
}

bool GearUpgrades::CanGearLevelUp(const GearModel& gear) const {
    return !IsAtLevelLimit(gear) && player<Wallet>().AffordSpendCurrency(GetGearUpdateLevelRequire(gear));
}

bool GearUpgrades::UpdateGearLevel(const Piece& gear, bool needSave) {
    if (!CanGearLevelUp(*gear)) {
        if (IsAtLevelLimit(*gear))
            ShowTips("rpg.common.tips.levelmax");
        else
            player<Wallet>().TellWhatIsMissing(GetGearUpdateLevelRequire(*gear));
        return false;
    }

    const CurrencyPriceModel price = GetGearUpdateLevelRequire(*gear);
    const SaveScope scope(player().UserId());
    gear->UpdateGearLevel();
    const auto wearer = RefreshWearer(*gear);
    // Noted before anybody hears of it: whoever saves the wallet then saves the level with it.
    if (!wearer && !std::ranges::count(m_cacheGearModels, gear)) m_cacheGearModels.push_back(gear);
    if (wearer && !std::ranges::count(m_cacheHeroModels, wearer)) m_cacheHeroModels.push_back(wearer);
    player<Wallet>().SpendCurrency(price, false);
    if (model().tutorialModel && model().tutorialModel->TutorialFinished)
        AnalyticsManager::LogEvent("equipment_levelled");
    if (needSave) SaveCacheGearContents();
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_UpdateGearLevel_Success, this));
    return true;
}

void GearUpgrades::SaveCacheGearContents() {
    if (!m_cacheGearModels.empty() || !m_cacheHeroModels.empty()) player<Wallet>().SaveCurrencyQuantities();
}

void GearUpgrades::WriteCachedGears() {
    // Since then a piece may have left the bag, and its row is gone.
    std::erase_if(m_cacheGearModels,
                  [this](const Piece& gear) { return !std::ranges::count(model().OwnedGears, gear); });
    SaveRows(model(), std::exchange(m_cacheGearModels, {}));
    SaveRows(model(), std::exchange(m_cacheHeroModels, {}));
}

// --- stars

int32_t GearUpgrades::GetGearDeltaStarLevelByPrivilege() const {
    return player<BookController>().GetSumOfPrivileges(PrivilegeType::GEAR_STAR);
}

int32_t GearUpgrades::GetGearStarLevelLimit() const {
    const auto rows = GetAllConfigs<Stars>();
    int32_t highest = 1;
    for (int32_t starLevel = 1; starLevel <= rows.Count(); ++starLevel) {
        const Stars* stars = rows.Find(starLevel);
        if (!stars || stars->gearupstarneedplayerlevel() <= GetHighestPlayerLevel()) continue;
        highest = stars->gearstarlevel();
        break;
    }
    return std::min(highest + GetGearDeltaStarLevelByPrivilege(), rows.Count());
}

int32_t GearUpgrades::GetGearStarUpgradeNeedLevel(int32_t starLevel) const {
    const auto* stars = GetConfig<Stars>(std::max(starLevel - GetGearDeltaStarLevelByPrivilege(), 1));
    return stars ? stars->gearupstarneedplayerlevel() : 1;
}

CurrencyPriceModel GearUpgrades::GetGearUpdateStarLevelRequire(const GearModel& gear) const {
    const auto* stars = GetConfig<Stars>(gear.GearStarLevel);
    return stars ? CurrencyPriceModel(GetGearMaterial(gear.Type, Column(stars->gearupstarcurrencynum())))
                 : CurrencyPriceModel();
}

bool GearUpgrades::HasNextStar(int32_t starLevel) const {
    return GetConfig<Stars>(starLevel + 1) &&
           GetGearStarUpgradeNeedLevel(starLevel) <= GetHighestPlayerLevel();
}

bool GearUpgrades::CanStarUp(const GearModel& gear) const {
    return HasNextStar(gear.GearStarLevel) &&
           player<Wallet>().AffordSpendCurrency(GetGearUpdateStarLevelRequire(gear)) &&
           model().UserLevel() >= GetGearStarUpgradeNeedLevel(gear.GearStarLevel) &&
           gear.GearLevel == GetGearLevelLimit(gear.GearStarLevel);
}

void GearUpgrades::UpdateGearStarLevel(const GearModel& gear) {
    if (!HasNextStar(gear.GearStarLevel)) return ShowTips("rpg.common.tips.levelmax");
    const CurrencyPriceModel price = GetGearUpdateStarLevelRequire(gear);
    if (!player<Wallet>().AffordSpendCurrency(price)) return player<Wallet>().TellWhatIsMissing(price);
    if (!CanStarUp(gear)) return;

    marchlit::protobuf::GearEvolveRequest request;
    *request.mutable_gear() = gear.ConvertToProtoBuffer();
    request.set_tostarlevel(gear.GearStarLevel + 1);
    player<GameActions>().Send(APIManager::Request_GearEvolve, request,
                               [self = engine::Ref(this), id = gear.InstanceID,
                                toStarLevel = gear.GearStarLevel + 1](const Response& response) {
                                   if (self && response.isSuccess) self->HandleGearEvolve(id, toStarLevel);
                               });
}

// By now the piece may have been sold, or got this star by another answer.
void GearUpgrades::HandleGearEvolve(const std::string& instanceId, int32_t toStarLevel) {
    const Piece gear = player<GearController>().FindGearModelWithEquipped(instanceId);
    if (!gear || gear->GearStarLevel + 1 != toStarLevel || !CanStarUp(*gear)) return;
    const SaveScope scope(player().UserId());
    const CurrencyPriceModel price = GetGearUpdateStarLevelRequire(*gear);
    gear->UpdateGearStarLevel();
    const auto wearer = RefreshWearer(*gear);
    wearer ? SaveRow(model(), *wearer) : SaveRow(model(), *gear);
    player<Wallet>().SpendCurrency(price, true);
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_UpdateGearStarLevel_Success, &player()));
}

GearModel GearUpgrades::GetMaxLevelGearModel(const GearModel& gear) const {
    GearModel highest = gear;
    highest.GearStarLevel = GetGearStarLevelLimit();
    highest.GearLevel = GetGearLevelLimit(highest.GearStarLevel);
    highest.Score = 0;
    return highest;
}

}  // namespace game
