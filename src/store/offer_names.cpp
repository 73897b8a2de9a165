#include "store/offer_names.h"

#include "app/texts.h"
#include "assets/item_icons.h"
#include "gear/gear_texts.h"
#include "heroes/hero_texts.h"
#include "pets/pet_texts.h"
#include "store/shops.h"
#include "store/store_item_model.h"

namespace game {

const char* GetBoxTexts(const StoreItemModel& offer) {
    switch (offer.Type()) {
        case StoreItemType::Gear_Glory:
            return "tournament.gloryShop.box";
        case StoreItemType::PetFragment_Glory:
            return "tournament.gloryShop.boxPet";
        default:
            return nullptr;
    }
}

std::string GetOfferName(const StoreItemModel& offer) {
    if (const char* box = GetBoxTexts(offer)) return GetText(std::string(box) + ".title");
    switch (FindOfferKind(offer.Type()).goods) {
        case Goods::Hero:
            return HeroTexts::GetHeroName(offer.itemID);
        case Goods::Gear:
            return GearTexts::GetGearName(offer.itemID);
        case Goods::PetFragment:
            return PetTexts::GetPetName(offer.itemID);
        default:
            return ItemIcons::GetCurrencyName(offer.itemID);
    }
}

}  // namespace game
