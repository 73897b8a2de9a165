#include "rewards/item_names.h"

#include "assets/item_icons.h"
#include "player/reward.h"
#include "player/user_texts.h"

namespace game {

std::string GetItemName(int32_t type, int32_t id) {
    switch (type) {
        case RewardTypeIdentifies::GEAR_TYPE:
            return UserTexts::GetEquipName(id);
        case RewardTypeIdentifies::CURRENCY_TYPE:
        case RewardTypeIdentifies::EXP_TYPE:
        case RewardTypeIdentifies::STEP_TYPE:
            return ItemIcons::GetCurrencyName(id);
        default:
            return "";
    }
}

}  // namespace game
