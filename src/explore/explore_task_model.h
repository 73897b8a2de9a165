#pragma once
#include <cstdint>
#include <vector>

#include "app/custom_double.h"
#include "app/ordered_map.h"
#include "storage/rows/adventure_rows.h"

namespace Torvane::Game {
class PBExploreConfig;
class PBExploreTaskModel;
}  // namespace Torvane::Game

namespace game {

// What heroes bring home: amounts by currency, and loot of which each piece is still to be drawn.
struct ExploreRewards {
    OrderedMap<int32_t, CustomDouble> currencies;
    std::vector<int32_t> loots;
};

// A journey: one waits in every open area until heroes are sent on it, and another takes its place when they
// have brought home what they found.
struct ExploreTaskModel {
    static constexpr int32_t HIGHEST_REWARD_LEVEL = 3;

    int32_t exploreId = 0;
    int32_t areaId = 0;
    double completeTime = 0;        // when the heroes are back, in seconds since 1970; 0 while it waits
    int32_t rewardLevel = 0;        // how many requirements they meet, from 1 to 3; 0 while it waits
    std::vector<int32_t> heroList;  // who is away, by the rows of their tables

    ExploreTaskModel(int32_t areaId, int32_t exploreId) : exploreId(exploreId), areaId(areaId) {}
    explicit ExploreTaskModel(const DBExploreTaskModel& row);
    explicit ExploreTaskModel(const Torvane::Game::PBExploreTaskModel& record);
    DBExploreTaskModel ToDBModel() const;
    Torvane::Game::PBExploreTaskModel ConvertToProtoBuffer() const;

    // Nothing when the tables don't know the journey any more.
    const Torvane::Game::PBExploreConfig* config() const;

    bool IsWaiting() const { return completeTime <= 0; }
    bool IsExploring() const;
    bool IsCompleted() const;
    double GetSecondsLeft() const;

    // For heroes who meet so many requirements.
    ExploreRewards GetRewards(int32_t level) const;
    // While it waits, the most that it can bring.
    ExploreRewards GetRewards() const { return GetRewards(IsWaiting() ? HIGHEST_REWARD_LEVEL : rewardLevel); }

    // The heroes stay at home, or come back with nothing.
    void Wait();
};

}  // namespace game
