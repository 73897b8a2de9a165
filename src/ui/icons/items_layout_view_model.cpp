#include "ui/icons/items_layout_view_model.h"

#include <charconv>

#include "engine/base/log.h"
#include "player/reward.h"
#include "proto/server_records.pb.h"

namespace game {
namespace {

template <class Number>
bool ReadNumber(const std::string& text, Number& number) {
    const char* end = text.data() + text.size();
    const auto [read, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && read == end;
}

}  // namespace

ItemsLayoutViewModel& ItemsLayoutViewModel::UpdateLayoutViewModel(
    ItemsLayoutViewModel& target, const Torvane::Game::PBServerRewardModel& reward) {
    int32_t id = 0;
    double amount = 0;
    if (!ReadNumber(reward.itemid(), id) || !ReadNumber(reward.quantity(), amount) ||
        !std::isfinite(amount)) {
        engine::LogWarning("a reward was left out: its id or amount is no number");
        return target;
    }
    switch (reward.type()) {
        case RewardTypeIdentifies::CURRENCY_TYPE:
        case RewardTypeIdentifies::EXP_TYPE:
            target.currencys[id] += amount;
            break;
        case RewardTypeIdentifies::GEAR_TYPE:
            target.gears.push_back(id);
            break;
        case RewardTypeIdentifies::HERO_TYPE:
            target.heros.push_back(id);
            break;
        case RewardTypeIdentifies::SKIN_TYPE:
            target.skins.push_back(id);
            break;
        case RewardTypeIdentifies::PET_FRAGNEBT_TYPE:
            target.petFragments[id] += amount;
            break;
        case RewardTypeIdentifies::RUNE_TYPE:
            target.runes.push_back(id);
            break;
        default:
            break;
    }
    return target;
}

}  // namespace game
