#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "app/custom_double.h"

namespace game {

struct ItemStarIconWithBackgroundViewModel;

// Makes the model of an item's icon from its kind and id, so that a hero, a piece of gear or a currency looks
// the same on every page. What an unknown id would have told stays empty.
class ItemIcons {
  public:
    using Model = ItemStarIconWithBackgroundViewModel;

    static Model GenerateItemStarIcon_Hero(int32_t heroId);
    static Model GenerateItemStarIcon_Hero(int32_t heroId, int32_t star);  // of a hero who has grown
    static Model GenerateItemStarIcon_Gear(int32_t gearId);
    static Model GenerateItemStarIcon_Gear(int32_t gearId, int32_t star);
    static Model GenerateItemStarIcon_Loot(int32_t lootId);
    static Model GenerateItemStarIcon_Rune(int32_t runeId);
    static Model GenerateItemStarIcon_Skins(int32_t skinPartId);
    static Model GenerateItemStarIcon_Chest(int32_t chestId, CustomDouble amount);
    static Model GenerateItemStarIcon_Pass_Chest(int32_t chestId);
    static Model GenerateItemStarIcon_Pass_Vip();
    static Model GenerateItemStarIcon_Currency(int32_t currencyType, CustomDouble amount);
    static Model GenerateItemStarIcon_Pet(int32_t petId);
    static Model GenerateItemStarIcon_Pet(int32_t petId, int32_t star);  // of a pet that has grown
    static Model GenerateItemStarIcon_PetFragment(int32_t petId);
    static Model GenerateItemStarIcon_PetFragment(int32_t petId, CustomDouble fragmentCount);

    // For an entry of a reward list; its type is a RewardTypeIdentifies. Nothing for other types, and for an
    // amount that is no number.
    static std::optional<Model> GenerateItemViewModelFromItemType(int32_t itemType, int32_t itemId,
                                                                  CustomDouble itemNum);

    static std::string GetCurrencyName(int32_t currencyType);
    // The ways to earn a currency and to spend it, one a line, each led by the name of an inline icon.
    static std::string GetCurrencyGetDescString(int32_t currencyType);
    static std::string GetCurrencySpendDescString(int32_t currencyType);
};

}  // namespace game
