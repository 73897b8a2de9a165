#include "player/rewards.h"

#include <cmath>

#include "app/weighted_draw.h"
#include "engine/base/log.h"
#include "engine/base/text_values.h"
#include "gear/gear_controller.h"
#include "heroes/hero_controller.h"
#include "levelmap/stage_progress.h"
#include "pets/pet_controller.h"
#include "player/dialogs.h"
#include "player/user_level_controller.h"
#include "player/wallet.h"
#include "proto/quests_config.pb.h"
#include "quests/pass_controller.h"
#include "runes/rune_controller.h"
#include "skins/skin_wardrobe.h"
#include "steps/step_days.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"

namespace game {
namespace {

using Type = RewardTypeIdentifies;

bool NeedsId(int32_t type) {
    return type != Type::EXP_TYPE && type != Type::STEP_TYPE && type != Type::PASS_VIP;
}

}  // namespace

void Rewards::CollectRewards(const MailRewardModel& reward) {
    const auto id = engine::ReadNumber<int>(engine::Trim(reward.itemID));
    if (!std::isfinite(reward.count) || (!id && NeedsId(reward.type)))
        return engine::LogWarning("a reward can't be read: " + reward.itemID);

    const SaveScope scope(player().UserId());
    switch (reward.type) {
        case Type::GEAR_TYPE:
            player<GearController>().ObtainGearModel(*id);
            return player<GearController>().SaveAllGears();
        case Type::EXP_TYPE:
            player<UserLevelController>().AddActiveExp(CustomDouble(reward.count), false);
            return player<Wallet>().SaveCurrencyQuantities();
        case Type::PET_FRAGNEBT_TYPE:
            return player<PetController>().ObtainFragment(*id, CustomDouble(std::trunc(reward.count)), true);
        case Type::RUNE_TYPE:
            return GrantRune(*id);
        case Type::PASS_VIP:
            return GrantPassVip();
        default:
            return CollectSingleReward(reward.type, id.value_or(0), reward.count);
    }
}

void Rewards::GrantRune(int32_t runeId) {
    if (player<RuneController>().IsPackageFull()) return ShowTips("rune.mine.packageFull");
    player<RuneController>().ObtainRune(runeId);
}

void Rewards::GrantPassVip() {
    if (!player<PassController>().IsValid()) return ShowTips("pass.tip.notValid");
    player<PassController>().BuyPassVip();
}

void Rewards::CollectSingleReward(int32_t type, int32_t id, CustomDouble count) {
    switch (type) {
        case Type::CURRENCY_TYPE:
            return player<Wallet>().EarnCurrency(id, count, true);
        case Type::GEAR_TYPE:
            player<GearController>().ObtainGearModel(id);
            return;
        case Type::EXP_TYPE:
            return player<UserLevelController>().AddActiveExp(count, true);
        case Type::HERO_TYPE:
            player<HeroController>().ObtainHeroModel(id);
            return;
        case Type::STEP_TYPE:
            return player<StepDays>().CollectStep(count);
        case Type::SKIN_TYPE:
            return player<SkinWardrobe>().ObtainSkin({id});
        case Type::PET_FRAGNEBT_TYPE:
            return player<PetController>().ObtainFragment(id, int32_t(count), true);
        case Type::RUNE_TYPE:
            player<RuneController>().ObtainRune(id);
            return;
        default:
            return;
    }
}

void Rewards::CollectMultipleRewards(const std::vector<CommonItemModel>& rewards) {
    const SaveScope scope(player().UserId());
    for (const CommonItemModel& reward : rewards) CollectSingleReward(reward);
}

std::vector<CommonItemModel> Rewards::OpenChest(int32_t chestId) {
    constexpr int32_t DRAWN = 1;
    const auto* chest = GetConfig<Torvane::Game::PBChestConfig>(chestId);
    if (!chest || chest->chesttype() != DRAWN) return {};
    std::vector<CommonItemModel> candidates;
    std::vector<int32_t> weights;
    const Column ids(chest->rewardsid()), counts(chest->rewardsnum()), chances(chest->rewardsweight());
    for (const auto& entry : Column(chest->rewardstype())) {
        candidates.push_back({entry.value(), ids.Get(entry.key()), counts.Get(entry.key()), 0});
        weights.push_back(chances.Get(entry.key()));
    }

    std::vector<CommonItemModel> drawn;
    for (int32_t i = 0; i < chest->amount() && !candidates.empty(); ++i) {
        const int place = DrawByWeight(weights);
        if (place < 0) break;
        drawn.push_back(candidates[size_t(place)]);
        candidates.erase(candidates.begin() + place);
        weights.erase(weights.begin() + place);
    }
    return drawn;
}

float Rewards::GetPercentOfRewards(int32_t needsStars, int32_t difficulty) const {
    return float(player<StageProgress>().GetTotalStars(difficulty)) / float(needsStars);
}

}  // namespace game
