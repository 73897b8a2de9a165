#include "levelmap/land_coins.h"

#include <algorithm>
#include <limits>
#include <map>
#include <optional>

#include "ads/ad_controller.h"
#include "app/app_clock.h"
#include "app/badge_rule.h"
#include "app/fixed_rules.h"
#include "app/message_center.h"
#include "levelmap/stage_achievements.h"
#include "levelmap/stage_models.h"
#include "net/api_manager.h"
#include "player/currency_price_model.h"
#include "player/currency_type.h"
#include "player/feature_gates.h"
#include "player/flag_model.h"
#include "player/game_actions.h"
#include "player/stored_rows.h"
#include "player/timed_checks.h"
#include "player/wallet.h"
#include "proto/levelmap_config.pb.h"
#include "proto/messages.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using Torvane::Game::PBStageGroupConfig;

constexpr double YEAR = 31'536'000;
constexpr double OFTEN = 500;  // milliseconds
constexpr double SECONDS_BETWEEN_SAVES = 60;

// What a land's row says of one of its currencies.
struct Production {
    double amount, cycle, limit, increment;
};
std::optional<Production> FindProduction(const CurrencyGeneratorModel& generator) {
    const auto* land = GetConfig<PBStageGroupConfig>(generator.stageGroupId);
    if (!land) return {};
    for (const auto& entry : Column(land->stageproducecurrencyids()))
        if (entry.value() == generator.currencyId)
            return Production{Column(land->stageproducerates()).Get(entry.key()),
                              Column(land->stageproducecycles()).Get(entry.key()),
                              Column(land->stageproducelimits()).Get(entry.key()),
                              Column(land->stageproduceincrements()).Get(entry.key())};
    return {};
}

// What the tables no longer know stays where it is.
bool IsWorthCollecting(const CurrencyGeneratorModel& generator) {
    return generator.storedCount >= 1 && FindProduction(generator);
}

}  // namespace

const std::vector<int32_t>& LandCoins::GetAllStageGroupIDs() {
    static std::vector<int32_t> s_ids;
    static int s_generation = -1;  // of the tables they were read from
    if (std::exchange(s_generation, ConfigTables::GetGeneration()) != ConfigTables::GetGeneration()) {
        s_ids.clear();
        for (const PBStageGroupConfig& land : GetAllConfigs<PBStageGroupConfig>())
            s_ids.push_back(land.stagegroupid());
    }
    return s_ids;
}

StageGroupModel* LandCoins::FindLand(int32_t stageGroupId) const {
    const auto& lands = model().stageGroups;
    const auto found =
        std::ranges::find(lands, stageGroupId, [](const auto& land) { return land->stageGroupId; });
    return found == lands.end() ? nullptr : found->get();
}

std::vector<int32_t> LandCoins::GetProducingLands() const {
    std::vector<int32_t> lands;
    for (const auto& land : model().stageGroups)
        if (!land->currencyGeneratorModels.empty()) lands.push_back(land->stageGroupId);
    return lands;
}

// ------------------------------------------------------------------------------------------------ gathering

void LandCoins::BeginToGather(int32_t stageGroupId) {
    const auto* row = GetConfig<PBStageGroupConfig>(stageGroupId);
    if (!row || row->stageproducecurrencyids().empty()) return;
    StageGroupModel* land = FindLand(stageGroupId);
    if (!land) land = model().stageGroups.emplace_back(std::make_shared<StageGroupModel>(stageGroupId)).get();

    bool isNew = false;
    for (const auto& currency : Column(row->stageproducecurrencyids())) {
        if (land->currencyGeneratorModels.Find(currency.value())) continue;
        CurrencyGeneratorModel generator(stageGroupId, currency.value());
        generator.storedCount = GetStoreLimit(generator);
        land->currencyGeneratorModels[currency.value()] = generator;
        isNew = true;
    }
    if (!isNew) return;
    player<TimedChecks>().RefreshNextTimer(stageGroupId, YEAR, 0, true, OFTEN);
    Save();
    CheckCompleteStagesAchievements(player());
}

void LandCoins::HandleLevelMapCurrencyGenerator(int32_t stageGroupId, double seconds) {
    StageGroupModel* land = FindLand(stageGroupId);
    if (!land) return;
    for (auto& [currency, generator] : land->currencyGeneratorModels) {
        const double limit = GetStoreLimit(generator);
        if (generator.storedCount >= limit) continue;
        generator.storedCount =
            std::min(generator.storedCount + GetGatheredPerSecond(generator) * seconds, limit);
        if (generator.storedCount >= limit) BadgeRule::RefreshHome(BadgeID::HomeButton_Adventure_New);
    }
    if ((AppClock::UtcNow() - m_lastSave).TotalSeconds() >= SECONDS_BETWEEN_SAVES) Save();
}

void LandCoins::Save() {
    m_lastSave = AppClock::UtcNow();
    const SaveScope scope(player().UserId());
    std::vector<DBCurrencyGeneratorModel> generators;
    for (const auto& land : model().stageGroups) {
        for (const auto& [currency, generator] : land->currencyGeneratorModels)
            generators.push_back(generator);
        player<TimedChecks>().SaveRecord(land->stageGroupId);
    }
    (void)DBController::UpdateOrInsertAll(model().Id, generators);
}

// --------------------------------------------------------------------------------------------------- stores

double LandCoins::GetGatheredPerSecond(const CurrencyGeneratorModel& generator) {
    const auto production = FindProduction(generator);
    return production && production->cycle > 0 ? production->amount / production->cycle : 0;
}

double LandCoins::GetStoreLimit(const CurrencyGeneratorModel& generator) const {
    const auto production = FindProduction(generator);
    if (!production) return std::numeric_limits<double>::max();
    return production->limit + production->increment * GetExtensionCount(generator.currencyId);
}

bool LandCoins::CheckLevelMapCollectFull() const {
    return std::ranges::any_of(model().stageGroups, [this](const auto& land) {
        return std::ranges::any_of(land->currencyGeneratorModels, [this](const auto& entry) {
            return entry.second.storedCount >= GetStoreLimit(entry.second);
        });
    });
}

double LandCoins::GetSecondsToNextFullStore() const {
    double next = 0;
    for (const auto& land : model().stageGroups)
        for (const auto& [currency, generator] : land->currencyGeneratorModels) {
            const double rate = GetGatheredPerSecond(generator);
            const double room = GetStoreLimit(generator) - generator.storedCount;
            if (rate > 0 && room > 0 && (next == 0 || room / rate < next)) next = room / rate;
        }
    return next;
}

bool LandCoins::HasSomethingToCollect(int32_t stageGroupId) const {
    const StageGroupModel* land = FindLand(stageGroupId);
    return land && std::ranges::any_of(land->currencyGeneratorModels,
                                       [](const auto& entry) { return IsWorthCollecting(entry.second); });
}

// ----------------------------------------------------------------------------------------------- collecting

void LandCoins::CollectGroup(int32_t stageGroupId, bool withVideo) {
    if (!HasSomethingToCollect(stageGroupId)) return;
    marchlit::protobuf::MapClaimRewardRequest request;
    request.set_buildid(stageGroupId);
    player<GameActions>().Send(APIManager::Request_MapClaimReward, request,
                               [self = engine::Ref(this), stageGroupId, withVideo](const Response& response) {
                                   if (!self || !response.isSuccess) return;
                                   withVideo ? self->ShowVideo(stageGroupId) : self->Earn({stageGroupId}, 1);
                               });
}

void LandCoins::ShowVideo(int32_t stageGroupId) {
    AdController::Instance().ShowAd(AdVideoType::MapReward,
                                    [self = engine::Ref(this), stageGroupId](bool isRewarded) {
                                        if (self && isRewarded) self->Earn({stageGroupId}, 2);
                                    });
}

void LandCoins::CollectAllGroups() {
    const auto hasSomething = [this](int32_t land) { return HasSomethingToCollect(land); };
    if (!player<FeatureGates>().IsFunctionOpen_CollectAll()) return;
    if (std::ranges::none_of(GetProducingLands(), hasSomething)) return;
    APIManager::Request_MapClaimAllReward([self = engine::Ref(this)](const Response& response) {
        if (self && response.isSuccess) self->Earn(self->GetProducingLands(), 1);
    });
}

// Two taps ask twice: what the first answer has emptied pays nothing any more.
void LandCoins::Earn(const std::vector<int32_t>& lands, int32_t factor) {
    const SaveScope scope(player().UserId());
    std::map<int32_t, CurrencyPriceModel> earned;  // by land
    for (const int32_t id : lands) {
        if (!HasSomethingToCollect(id)) continue;
        for (auto& [currency, generator] : FindLand(id)->currencyGeneratorModels)
            if (IsWorthCollecting(generator))
                earned[id].Set(currency, std::exchange(generator.storedCount, 0) * factor);
        player<Wallet>().EarnCurrency(earned[id], false);
        player<TimedChecks>().RefreshNextTimer(id, std::numeric_limits<double>::max(), 0, true, OFTEN);
    }
    if (earned.empty()) return;
    player<Wallet>().SaveCurrencyQuantities();
    Save();
    for (const auto& [id, amounts] : earned)
        MessageCenter::SendMessage(TypableMessage(MessageType::LevelMap_CollectCurrencyGenerator)
                                       .Add("group", id)
                                       .Add("PriceModel", amounts));
}

// ----------------------------------------------------------------------------------------------- extensions

int32_t LandCoins::GetExtensionCount(int32_t currency) const {
    const auto& extensions = model().collectionExtendModels;
    const auto found =
        std::ranges::find(extensions, currency, [](const auto& extension) { return extension->currencyID; });
    return found == extensions.end() ? 0 : (*found)->extendCount;
}

int32_t LandCoins::GetExtensionPrice(int32_t currency) const {
    const int32_t count = GetExtensionCount(currency);
    return count < FixedRules::LAND_STORE_EXTENSIONS ? FixedRules::LAND_STORE_PRICE * (count + 1) : 0;
}

bool LandCoins::ExtendStorage(int32_t currency) {
    const int32_t price = GetExtensionPrice(currency);
    if (price == 0 || !player<Wallet>().AffordSpendCurrency(CurrencyType::GEM, price)) return false;
    const SaveScope scope(player().UserId());
    const DBCurrencyCollectionExtendModel extended{currency, GetExtensionCount(currency) + 1};
    auto& extensions = model().collectionExtendModels;
    std::erase_if(extensions, [&](const auto& extension) { return extension->currencyID == currency; });
    extensions.push_back(std::make_shared<CurrencyCollectionExtendModel>(extended));
    SaveRow(model(), *extensions.back());
    player<Wallet>().SpendCurrency(CurrencyType::GEM, price, true);
    MessageCenter::SendMessage(
        TypableMessage(MessageType::LevelMap_ExtendCurrencyCollection).Add("ExtendCurrencyType", currency));
    return true;
}

}  // namespace game
