#include "levelmap/land_coins.h"

namespace game {

const std::vector<int32_t>& LandCoins::GetAllStageGroupIDs() {
    static const std::vector<int32_t> NONE;
    return NONE;
}
void LandCoins::HandleLevelMapCurrencyGenerator(int32_t stageGroupId, double seconds) {
    (void)stageGroupId, (void)seconds;
}
std::vector<int32_t> LandCoins::GetProducingLands() const { return {}; }

}  // namespace game
