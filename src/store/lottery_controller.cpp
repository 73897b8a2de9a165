#include "store/lottery_controller.h"

#include "app/static_random.h"
#include "app/weighted_draw.h"
#include "net/api_manager.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/game_actions.h"
#include "player/wallet.h"
#include "proto/messages.pb.h"
#include "proto/store_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"
#include "store/page_paths.h"

namespace game {
namespace {

using Torvane::Game::PBGachaAwardConfig;

constexpr int32_t BASIC = 1;

std::vector<const PBGachaAwardConfig*> GetPool(int32_t gachaId) {
    std::vector<const PBGachaAwardConfig*> pool;
    for (const auto& award : GetAllConfigs<PBGachaAwardConfig>())
        if (award.gachaid() == gachaId) pool.push_back(&award);
    return pool;
}

// A number, or one from a range without its end.
int32_t DrawAmount(const PBGachaAwardConfig& award) {
    const Column amount(award.awardnum());
    return amount.Count() < 2 ? amount.Get(0) : StaticRandom::Next(amount.Get(0), amount.Get(1));
}

}  // namespace

CurrencyPriceModel LotteryController::GetGachaPrice(int32_t gachaId, int32_t count) {
    return CurrencyPriceModel(
        {{gachaId == BASIC ? CurrencyType::ENERGY_SERUM : CurrencyType::ENERGY_ESSENCE, count}});
}

LotteryController::GachaRewards LotteryController::DrawGachaRewards(int32_t gachaId, int32_t count) {
    const auto pool = GetPool(gachaId);
    std::vector<int32_t> weights;
    for (const auto* award : pool) weights.push_back(award->awardweight());
    GachaRewards rewards;
    for (int32_t draw = 0; draw < count && !pool.empty(); ++draw) {
        const int place = DrawByWeight(weights);
        if (place < 0) continue;
        const PBGachaAwardConfig& award = *pool[size_t(place)];
        rewards.push_back(
            {{award.awardtype(), award.awardid(), DrawAmount(award)}, award.gachaawardid(), award.rarity()});
    }
    return rewards;
}

bool LotteryController::CanDraw(int32_t gachaId, int32_t count) const {
    if (count < 1 || GetPool(gachaId).empty()) return false;
    if (player<Wallet>().AffordSpendCurrency(GetGachaPrice(gachaId, count))) return true;
    player<Wallet>().TellWhatIsMissing(GetGachaPrice(gachaId, count));
    return false;
}

// The server only knows of draws of one and of more.
void LotteryController::CollectGachaRewards(int32_t gachaId, int32_t count) {
    if (!CanDraw(gachaId, count)) return;
    const auto draw = [self = engine::Ref(this), gachaId, count](const Response& response) {
        if (self && response.isSuccess && self->CanDraw(gachaId, count)) self->HandleDraw(gachaId, count);
    };
    if (count == 1)
        return player<GameActions>().Send(APIManager::Request_GachaDrawBasic,
                                          marchlit::protobuf::TreeOfOriginDrawBasicRequest(), draw);
    player<GameActions>().Send(APIManager::Request_GachaDrawAdvanced,
                               marchlit::protobuf::TreeOfOriginDrawAdvancedRequest(), draw);
}

void LotteryController::HandleDraw(int32_t gachaId, int32_t count) {
    const GachaRewards rewards = DrawGachaRewards(gachaId, count);
    {
        const SaveScope scope(player().UserId());
        Wallet& wallet = player<Wallet>();
        wallet.SpendCurrency(GetGachaPrice(gachaId, count), false);
        for (const GachaReward& reward : rewards)
            if (reward.type == RewardTypeIdentifies::CURRENCY_TYPE)
                wallet.EarnCurrency(reward.id, reward.count, false);
        wallet.SaveCurrencyQuantities();
    }
    ItemMap parameters;
    parameters.Set("Rewards", rewards);
    parameters.Set("GachaId", gachaId);
    parameters.Set("Count", count);
    Dialogs::Current().OpenPage(PagePaths::GachaReward, parameters);
}

}  // namespace game
