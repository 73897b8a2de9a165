#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "app/date_time.h"
#include "app/ordered_map.h"

namespace Torvane::Game {
class PBPassModel;
class PBSeasonpassConfig;
class PBSeasonpassRewardConfig;
}  // namespace Torvane::Game

namespace game {

struct DBPassModel;

struct PassDefines {
    static constexpr int32_t PER_LEVEL_POINT = 100;
    static constexpr int32_t MAX_LEVEL = 70;
    static constexpr int32_t MAX_PURCHASE_LEVEL = 70;
    static constexpr double PER_POINT_COST = 0.5;  // gems
    // The player levels from which on the season's first, second and third group of rewards is given.
    static constexpr int32_t GROUP_LEVEL_LIMIT[] = {30, 51, 71};
};

// How far the player is in a season. All times are universal.
struct PassModel {
    int32_t SeasonId = 0;  // 0 before his first season
    int32_t GroupId = 0;   // of rewards; it stays for the whole season
    DateTime StartTime;
    DateTime EndTime;
    DateTime SyncTime;  // when he first looked at this season
    int32_t Point = 0;
    bool IsVip = false;                    // he has the second row of rewards, too
    OrderedMap<int32_t, int32_t> Rewards;  // claimed ones by level: 1 the free one, 2 the other, 3 both

    PassModel() = default;
    explicit PassModel(const DBPassModel& row);
    explicit PassModel(const Torvane::Game::PBPassModel& record);
    DBPassModel ToDBModel() const;
    Torvane::Game::PBPassModel ConvertToProtoBuffer() const;

    int32_t Level() const;
    int32_t Exp() const;  // points of the level that he is in; 0 at the last one

    bool AllowEnter() const { return SeasonId > 0 && GroupId > 0; }
    // Whether his season runs. What he has reached can be claimed even after its end.
    bool IsValid() const;

    // By level, from 1 on. Nothing for a level without a row.
    std::vector<const Torvane::Game::PBSeasonpassRewardConfig*> GetRewardConfigs() const;
    const Torvane::Game::PBSeasonpassRewardConfig* GetRewardConfig(int32_t level) const;
    bool IsRewardClaimed(int32_t level, bool isVip) const;
    bool IsRewardClaimed(int32_t level) const { return Rewards.contains(level); }
    void ClaimReward(int32_t level, bool isVip);

    // Starts a season. Nothing of the last one remains.
    void ResetPass(const Torvane::Game::PBSeasonpassConfig& season, int32_t userLevel);
};

}  // namespace game
