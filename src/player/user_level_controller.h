#pragma once
#include <cstdint>
#include <vector>

#include "player/currency_price_model.h"
#include "player/user_context.h"

namespace game {

class Message;

// What the pages show of a new level: all that the passed levels have given.
struct LevelUpPopupViewModel {
    int32_t oldLevel = 0;
    int32_t level = 0;
    CurrencyPriceModel::Amounts currencys;
    std::vector<int32_t> heros;
    std::vector<int32_t> gears;
    OrderedMap<int32_t, CustomDouble> petFragments;
};

// Raises the player's level by what he does: stages won, quests done, heroes and gear made better, gems
// spent. Each level passed gives its rewards. His experience counts from his last level on.
class UserLevelController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
    // A level-up that isn't shown at once waits for the next pop-up. Whoever calls this saves the wallet.
    void AddActiveExp(int32_t exp, bool popupReward);
    void OnSpendCurrency(int32_t type, CustomDouble price);

  private:
    void OnUpgrade(Message& message);
    void OnPassStage(Message& message);
    void OnSubmitQuest(Message& message);

    void OnUserLevelUp(int32_t oldLevel, int32_t newLevel, bool popupRewardNow);
    LevelUpPopupViewModel GrantRewards(int32_t oldLevel, int32_t newLevel);
};

}  // namespace game
