/*
 * Holds one journey and turns it into a row or a record and back. Whether it is under way or over
 * isn't stored: that follows from completeTime and the clock, so a journey ends without anybody
 * changing it. What it brings is read from its config row by level, and is nothing without that
 * row.
 */
#include "explore/explore_task_model.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "app/app_clock.h"
#include "app/date_time_util.h"
#include "engine/base/text_values.h"
#include "player/currency_type.h"
#include "proto/explore_config.pb.h"
#include "proto/explore_records.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

constexpr double MINUTE = 60;  // seconds

double Now() { return DateTimeUtil::ToUnixTimestamp(AppClock::UtcNow()); }

template <class Heroes>
std::string ToText(const Heroes& heroes) {
    return fmt::format("{}", fmt::join(heroes, ","));
}

}  // namespace

ExploreTaskModel::ExploreTaskModel(const DBExploreTaskModel& row)
    : exploreId(row.exploreId),
      areaId(row.areaId),
      completeTime(row.completeTime),
      rewardLevel(row.rewardLevel) {
    // Whoever left while the clock stood ahead would be away until then.
    if (config()) completeTime = std::min(completeTime, Now() + config()->exploretime() * MINUTE);
    // A piece that doesn't read as a number is left out, and the other heroes are still taken.
    for (const std::string_view id : engine::Split(row.heroList, ','))
        if (const auto hero = engine::ReadNumber<int32_t>(id)) heroList.push_back(*hero);
}

// Takes the way through a row, so that a record gets the same limit on completeTime as a row does.
ExploreTaskModel::ExploreTaskModel(const Torvane::Game::PBExploreTaskModel& record)
    : ExploreTaskModel(DBExploreTaskModel{record.explore_id(), record.area_id(), record.complete_time(),
                                          record.reward_level(), ToText(record.hero_list())}) {}

DBExploreTaskModel ExploreTaskModel::ToDBModel() const {
    return {exploreId, areaId, completeTime, rewardLevel, ToText(heroList)};
}

Torvane::Game::PBExploreTaskModel ExploreTaskModel::ConvertToProtoBuffer() const {
    Torvane::Game::PBExploreTaskModel record;
    record.set_explore_id(exploreId);
    record.set_area_id(areaId);
    record.set_complete_time(completeTime);
    record.set_reward_level(rewardLevel);
    record.mutable_hero_list()->Assign(heroList.begin(), heroList.end());
    return record;
}

const Torvane::Game::PBExploreConfig* ExploreTaskModel::config() const {
    return GetConfig<Torvane::Game::PBExploreConfig>(exploreId);
}

bool ExploreTaskModel::IsExploring() const { return !IsWaiting() && completeTime > Now(); }
// A journey whose time is exactly now is over, no longer under way.
bool ExploreTaskModel::IsCompleted() const { return !IsWaiting() && completeTime <= Now(); }
// Negative once the heroes are back, and for a journey that waits.
double ExploreTaskModel::GetSecondsLeft() const { return completeTime - Now(); }

// Each level keeps what the lower ones give: 1 brings the plain amount, 2 adds the extra one, 3
// adds loot and further currencies. An extra is left out when the journey doesn't have the
// requirement that belongs to it.
ExploreRewards ExploreTaskModel::GetRewards(int32_t level) const {
    const auto* row = config();
    if (!row) return {};
    ExploreRewards rewards;
    rewards.currencies[CurrencyType::ADVENTURE] = row->explorecurrency();
    if (row->advancerequiretype1() > 0 && level >= 2)
        rewards.currencies[CurrencyType::ADVENTURE] += row->extraexplorecurrency();
    if (row->advancerequiretype2() <= 0 || level < 3) return rewards;
    if (row->extraexploreloot() > 0) rewards.loots.push_back(row->extraexploreloot());
    const Column amounts(row->extraexplorecurrencynum());
    // Pairs the two columns by key: the amount for the id at key 0 stands at key 0 of the other.
    // Amounts add up, so an id that is listed twice gets both.
    for (const auto& entry : Column(row->extraexplorecurrencyids()))
        rewards.currencies[entry.value()] += amounts.Get(entry.key());
    return rewards;
}

// Emptying the list is what frees the heroes, since ExploreTeams takes everybody on such a list
// for busy. The journey and its area stay the same.
void ExploreTaskModel::Wait() {
    completeTime = 0;
    rewardLevel = 0;
    heroList.clear();
}

}  // namespace game
