#pragma once
#include <google/protobuf/repeated_field.h>

#include <vector>

namespace Torvane::Game {
class IntEntry;
class PBServerRewardModel;
}  // namespace Torvane::Game

namespace server {

using Reward = Torvane::Game::PBServerRewardModel;

// What a reward's item id means.
struct RewardType {
    static constexpr int Currency = 1;
};
struct Currency {
    static constexpr int GuildCoin = 40;
};

Reward MakeReward(int type, int itemId, double quantity);

// Reads three columns that go together: types, item ids and amounts.
using IntColumn = google::protobuf::RepeatedPtrField<Torvane::Game::IntEntry>;
std::vector<Reward> ReadAwards(const IntColumn& types, const IntColumn& itemIds, const IntColumn& amounts);

}  // namespace server
