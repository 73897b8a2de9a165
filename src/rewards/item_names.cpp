#include "rewards/item_names.h"

#include "assets/item_icons.h"
#include "gear/gear_texts.h"
#include "heroes/hero_texts.h"
#include "pets/pet_texts.h"
#include "player/reward.h"
#include "player/user_texts.h"
#include "proto/heroes_config.pb.h"
#include "proto/runes_config.pb.h"
#include "runes/rune_texts.h"
#include "storage/config_access.h"

namespace game {

std::string GetItemName(int32_t type, int32_t id) {
    switch (type) {
        case RewardTypeIdentifies::GEAR_TYPE:
            return GearTexts::GetGearNameWithColor(id);
        case RewardTypeIdentifies::HERO_TYPE:
            return HeroTexts::GetHeroName(id);
        case RewardTypeIdentifies::SKIN_TYPE: {
            const auto* skin = GetConfig<Torvane::Game::PBSkinAttributeConfig>(id);
            return skin ? UserTexts::GetSkinPartName(skin->skinparttypeid()) : "";
        }
        case RewardTypeIdentifies::CURRENCY_TYPE:
        case RewardTypeIdentifies::EXP_TYPE:
        case RewardTypeIdentifies::STEP_TYPE:
            return ItemIcons::GetCurrencyName(id);
        case RewardTypeIdentifies::PET_FRAGNEBT_TYPE:
            return PetTexts::GetPetNameWithColor(id);
        case RewardTypeIdentifies::RUNE_TYPE: {
            const auto* rune = GetConfig<Torvane::Game::PBGlyphConfig>(id);
            return rune ? RuneTexts::GetRuneNameWithColor(rune->glyphbaseid(), rune->glyphquality()) : "";
        }
        default:
            return "";
    }
}

}  // namespace game
