#pragma once
#include <cstdint>
#include <vector>

#include "storage/rows/activity_rows.h"

namespace Torvane::Game {
class PBExploreConfig;
class PBExploreTaskModel;
}  // namespace Torvane::Game

namespace game {

// A journey: one waits in every open area until heroes are sent on it, and another takes its place when they
// have brought home what they found.
struct ExploreTaskModel {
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

    // The heroes stay at home, or come back with nothing.
    void Wait();
};

}  // namespace game
