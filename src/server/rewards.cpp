/*
 * Builds rewards, singly or from three parallel columns, with item id and quantity stored as text.
 */
#include "server/rewards.h"

#include "proto/server_records.pb.h"
#include "proto/values.pb.h"
#include "server/content.h"

namespace server {

Reward MakeReward(int type, int itemId, double quantity) {
    Reward reward;
    reward.set_type(type);
    reward.set_itemid(std::to_string(itemId));
    reward.set_quantity(fmt::format("{}", quantity));
    return reward;
}

// The column of types decides how many rewards there are; the other two are read at the same
// positions.
std::vector<Reward> ReadAwards(const IntColumn& types, const IntColumn& itemIds, const IntColumn& amounts) {
    std::vector<Reward> rewards;
    for (int i = 0; i < types.size(); ++i)
        rewards.push_back(MakeReward(ValueAt(types, i), ValueAt(itemIds, i), ValueAt(amounts, i)));
    return rewards;
}

}  // namespace server
