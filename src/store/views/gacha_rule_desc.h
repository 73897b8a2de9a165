#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "ui/alerts/base_alert_component.h"

namespace game {

struct GachaRewardCellViewModel {
    int32_t type = 0;  // a RewardTypeIdentifies
    int32_t id = 0;
    int32_t awardId = 0;
    int32_t rarity = 0;
    std::string num;  // an amount, or "6~12"
};

// Everything that a gacha may give, the rarest first.
class GachaRuleDesc : public BaseAlertComponent {
  public:
    static AlertPageModel GenAlertPageModel(int32_t gachaId);

    void UpdateContents() override;

  private:
    std::vector<GachaRewardCellViewModel> m_rewards;
    bool m_isListReady = false;
};

}  // namespace game
