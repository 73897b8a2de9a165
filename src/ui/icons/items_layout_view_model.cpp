/*
 * Sorts a server's reward entry into the group of its kind; repeated calls on the same target
 * build up a whole reward.
 */
#include "ui/icons/items_layout_view_model.h"

#include "engine/base/log.h"
#include "engine/base/text_values.h"
#include "player/reward.h"
#include "proto/wallet_records.pb.h"

namespace game {

ItemsLayoutViewModel& ItemsLayoutViewModel::UpdateLayoutViewModel(
    ItemsLayoutViewModel& target, const Torvane::Game::PBServerRewardModel& reward) {
    const auto id = engine::ReadNumber<int>(reward.itemid());
    const auto amount = engine::ReadNumber<double>(reward.quantity());
    // Checked before the target is touched, so a bad entry changes nothing. An amount of 0 passes,
    // since only a missing number counts as a failure.
    if (!id || !amount) {
        engine::LogWarning("a reward was left out: its id or amount is no number");
        return target;
    }
    switch (reward.type()) {
        case RewardTypeIdentifies::CURRENCY_TYPE:
        case RewardTypeIdentifies::EXP_TYPE:
            // Amounts of one id add up: 100 and then 50 of the same currency become a single entry
            // of 150.
            target.currencys[*id] += *amount;
            break;
        case RewardTypeIdentifies::GEAR_TYPE:
            // Kinds kept in plain lists ignore the amount, and an id that comes twice is listed
            // twice.
            target.gears.push_back(*id);
            break;
        case RewardTypeIdentifies::HERO_TYPE:
            target.heros.push_back(*id);
            break;
        case RewardTypeIdentifies::SKIN_TYPE:
            target.skins.push_back(*id);
            break;
        case RewardTypeIdentifies::PET_FRAGNEBT_TYPE:
            target.petFragments[*id] += *amount;
            break;
        case RewardTypeIdentifies::RUNE_TYPE:
            target.runes.push_back(*id);
            break;
        default:
            break;
    }
    return target;
}

}  // namespace game
