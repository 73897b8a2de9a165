#include "quests/newcomer_rewards.h"

#include <algorithm>

#include "analytics/analytics_manager.h"
#include "app/app_clock.h"
#include "app/badge_rule.h"
#include "app/guid.h"
#include "app/message_center.h"
#include "gear/gear_controller.h"
#include "home/door.h"
#include "levelmap/stage_progress.h"
#include "net/api_manager.h"
#include "player/dialogs.h"
#include "player/game_actions.h"
#include "player/rewards.h"
#include "player/stored_rows.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "proto/messages.pb.h"
#include "proto/quests_config.pb.h"
#include "proto/quests_records.pb.h"
#include "runes/rune_controller.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/record_copy.h"
#include "tutorial/tutorial_model.h"

namespace game {
namespace {

using Torvane::Game::PBNewbeeRewardModel;
using Torvane::Game::PBNewBirdAwardConfig;

constexpr int32_t FIRST_STAGE = 10201;
constexpr int32_t TRIGGER_LEVEL = 9;

const RecordCopy<DBNewbeeRewardModel, PBNewbeeRewardModel> GIFT_RECORD({{"collectableTime",
                                                                         "collection_time"}});

const BadgeRule s_badge(BadgeType::Newbee_Has_Reward,
                        [] { return player<NewcomerRewards>().HasCollectableGift(); });

// This table numbers what it gives in its own way. 0 gives nothing.
int32_t ReadType(int32_t type) {
    switch (type) {
        case 1:
            return RewardTypeIdentifies::HERO_TYPE;
        case 2:
            return RewardTypeIdentifies::CURRENCY_TYPE;
        case 3:
            return RewardTypeIdentifies::GEAR_TYPE;
        case 4:
            return RewardTypeIdentifies::SKIN_TYPE;
        case 7:
            return RewardTypeIdentifies::PET_FRAGNEBT_TYPE;
        case 8:
            return RewardTypeIdentifies::RUNE_TYPE;
        default:
            return 0;
    }
}

}  // namespace

NewbeeRewardModel::NewbeeRewardModel(const PBNewbeeRewardModel& record)
    : DBNewbeeRewardModel(GIFT_RECORD.ToRow(record)) {}
PBNewbeeRewardModel NewbeeRewardModel::ConvertToProtoBuffer() const { return GIFT_RECORD.ToRecord(*this); }

bool NewbeeRewardModel::IsOpen() const { return DateTime::ParseOrMin(collectableTime) <= AppClock::UtcNow(); }

std::vector<CommonItemModel> NewbeeRewardModel::GetRewards() const {
    std::vector<CommonItemModel> rewards;
    const auto* row = GetConfig<PBNewBirdAwardConfig>(id);
    if (!row) return rewards;
    const Column types(row->newbirdawardtypes()), amounts(row->newbirdawardnums());
    for (const auto& entry : Column(row->newbirdawardids()))
        if (const int32_t type = ReadType(types.Get(entry.key())))
            rewards.push_back({type, entry.value(), amounts.Get(entry.key())});
    return rewards;
}

const std::vector<NewcomerRewards::Gift>& NewcomerRewards::GetGifts() {
    auto& gifts = model().newbeeRewards;
    if (gifts.empty()) {
        const DateTime today = AppClock::UtcNow().Date();
        for (const PBNewBirdAwardConfig& row : GetAllConfigs<PBNewBirdAwardConfig>())
            gifts.push_back(std::make_shared<NewbeeRewardModel>(DBNewbeeRewardModel{
                .uuid = NewGuid(),
                .collectableTime = AppClock::FormatDateTimeToString(today.AddDays(row.newbirdawardid() - 1)),
                .id = row.newbirdawardid()}));
        SaveRows(model(), gifts);
    }
    std::ranges::sort(gifts, {}, [](const Gift& gift) { return gift->id; });
    return gifts;
}

bool NewcomerRewards::CheckNeweeRewardAwableState() {
    return player<StageProgress>().IsStagePassed(FIRST_STAGE) &&
           std::ranges::any_of(GetGifts(), [](const Gift& gift) { return !gift->isCollected; });
}

bool NewcomerRewards::HasCollectableGift() {
    return std::ranges::any_of(GetGifts(), [](const Gift& gift) { return gift->IsCollectable(); });
}

// Not when he comes back from a film.
void NewcomerRewards::OnNewbeeRewardTrigger() {
    const auto& tutorial = model().tutorialModel;
    if (!tutorial || !tutorial->TutorialFinished || AppState::closeMemberLogin ||
        !Dialogs::Current().IsAtHome())
        return;
    if (model().UserLevel() >= TRIGGER_LEVEL && HasCollectableGift()) Door::Enter(Place::NewcomerGifts);
}

void NewcomerRewards::Collect(const Gift& gift) {
    if (gift->isCollected) return;
    if (!gift->IsOpen()) return ShowTips("award.signIn.refuseCollection");
    marchlit::protobuf::StarterClaimRewardRequest request;
    request.set_day(gift->id);
    player<GameActions>().Send(APIManager::Request_StarterClaimReward, request,
                               [gift, self = engine::Ref<NewcomerRewards>(this)](const Response& response) {
                                   if (self && response.isSuccess && !gift->isCollected) self->Grant(*gift);
                               });
}

void NewcomerRewards::Grant(NewbeeRewardModel& gift) {
    const std::vector<CommonItemModel> rewards = gift.GetRewards();
    const auto count = [&](int32_t type) {
        return int32_t(
            std::ranges::count(rewards, type, [](const CommonItemModel& reward) { return reward.type; }));
    };
    const int32_t gears = count(RewardTypeIdentifies::GEAR_TYPE);
    if (gears > 0 && !player<GearController>().CheckGearPackageAwable(gears))
        return ShowTips("rpg.common.buyGear.backpackFull");
    if (count(RewardTypeIdentifies::RUNE_TYPE) > 0 && player<RuneController>().IsPackageFull())
        return ShowTips("rune.mine.packageFull");
    {
        const SaveScope scope(player().UserId());
        player<Rewards>().CollectMultipleRewards(rewards);
        player<GearController>().SaveAllGears();
        player<Wallet>().SaveCurrencyQuantities();
        gift.isCollected = true;
        SaveRow(model(), gift);
    }
    AnalyticsManager::LogEvent("7day_reward_collected", {{"day", std::to_string(gift.id)}});
    MessageCenter::SendMessage(TypableMessage(MessageType::View_NewbeeReward_Collected, this));
    BadgeRule::Refresh(BadgeType::Newbee_Has_Reward);
}

}  // namespace game
