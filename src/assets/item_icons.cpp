/*
 * Builds the icon model of a hero, a piece of gear, a reward or another item from its id. Most
 * makers start from the plain look of MakeModel, read the item's config row, and fill in picture,
 * frame and stars through IconLookups and SpriteCache. When the row is missing, the model is still
 * returned with its type and id and whatever look was set before the row was read.
 * GenerateItemViewModelFromItemType sits on top and picks the maker for a reward entry. The
 * currency texts at the end are separate and come from the localized texts.
 */
#include "assets/item_icons.h"

#include <cmath>

#include "app/localization_service.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "assets/item_star_icon_with_background_view_model.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/base/text_values.h"
#include "player/currency_type.h"
#include "player/reward.h"
#include "proto/gear_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/levelmap_config.pb.h"
#include "proto/pets_config.pb.h"
#include "proto/runes_config.pb.h"
#include "storage/config_access.h"

namespace game {
namespace {

using Model = ItemStarIconWithBackgroundViewModel;
using ItemType = Model::ItemType;
using namespace Torvane::Game;

// The value of skinpartrarity that gets the rare frame; every other value gets the epic one.
constexpr int32_t RARE_SKIN = 1;

// The plain look, which every kind changes where it differs.
Model MakeModel(ItemType type, int32_t id) {
    return {.type = type,
            .id = id,
            .bg = SpriteCache::GetButtonIconSprite(ViewItemType::Equipment_Icon_BG),
            .frame = SpriteCache::GetButtonIconSprite(ViewItemType::Frame_IconEquip)};
}

// Serves both pets and their fragments, which differ only in the type stored in the model.
Model MakePetModel(ItemType type, int32_t petId) {
    Model model = MakeModel(type, petId);
    // Drops the plain frame, so a pet without a config row has none instead of the one meant for
    // equipment.
    model.frame = nullptr;
    if (const auto* pet = GetConfig<PBPetConfig>(petId)) {
        model.frame = IconLookups::GetPetFrameSprite(pet->petquality());
        model.Icon = IconLookups::GetPetImageByAvatarName(pet->petavatarresourcename());
        model.star = pet->petstarlevel();
    }
    return model;
}

// The parts of a text between "|", a line each.
std::string MakeList(const std::string& key, std::string_view icon) {
    // With the icon "getIcon", a text of "Quests| Shop|" becomes the two lines "getIcon Quests"
    // and "getIcon Shop", each ending in a line break. The empty part after the last bar adds
    // nothing.
    const std::string text = LocalizationService::Instance().Get(key, "");
    std::string list;
    for (std::string_view part : engine::Split(text, '|')) {
        // For a part of nothing but spaces find_first_not_of returns npos, and removing more than
        // the size is undefined. The min turns that into removing the whole part, which the next
        // test then skips. Spaces at the end of a part stay.
        part.remove_prefix(std::min(part.find_first_not_of(' '), part.size()));
        if (!part.empty()) list += fmt::format("{} {}\n", icon, part);
    }
    return list;
}

}  // namespace

Model ItemIcons::GenerateItemStarIcon_Hero(int32_t heroId) {
    Model model = MakeModel(ItemType::Hero, heroId);
    model.frame = SpriteCache::GetButtonIconSprite(ViewItemType::Frame_IconHero);
    if (const auto* hero = GetConfig<PBHeroConfig>(heroId)) {
        model.Icon = IconLookups::GetHeroAvata(hero->heroavatarresourceid());
        model.star = hero->herostarlevel();
    }
    return model;
}

Model ItemIcons::GenerateItemStarIcon_Hero(int32_t heroId, int32_t star) {
    Model model = GenerateItemStarIcon_Hero(heroId);
    // Replaces the star level from the config, and is set even when the hero has no row.
    model.star = star;
    return model;
}

Model ItemIcons::GenerateItemStarIcon_Gear(int32_t gearId) {
    // Doesn't start from MakeModel, because both background and frame depend on the quality. Gear
    // without a row therefore has neither.
    Model model{.type = ItemType::Gear, .id = gearId};
    if (const auto* gear = GetConfig<PBGearConfig>(gearId)) {
        const int quality = gear->gearqualitylevel();
        model.bg = SpriteCache::GetSprite(IconLookups::GetGearQualityBackgroundName(quality));
        model.frame = SpriteCache::GetSprite(IconLookups::GetGearQualityFrameName(quality));
        model.Icon = IconLookups::GetGearImage(gear->geariconid());
        model.star = gear->gearstarlevel();
    }
    return model;
}

Model ItemIcons::GenerateItemStarIcon_Gear(int32_t gearId, int32_t star) {
    Model model = GenerateItemStarIcon_Gear(gearId);
    model.star = star;
    return model;
}

Model ItemIcons::GenerateItemStarIcon_Loot(int32_t lootId) {
    Model model{.type = ItemType::Loot,
                .id = lootId,
                .bg = SpriteCache::GetButtonIconSprite(ViewItemType::Frame_WeaponBottom)};
    if (const auto* loot = GetConfig<PBLootConfig>(lootId)) {
        // Loot borrows the gear frames, so a quality outside 0 to 5 gets the grey frame of quality
        // 0. The background above is the same for all loot.
        model.frame = SpriteCache::GetSprite(IconLookups::GetGearQualityFrameName(loot->lootquality()));
        model.Icon = IconLookups::GetLootIconSprite(loot->looticonid());
        model.star = loot->lootstarlevel();
    }
    return model;
}

// A rune keeps the plain background and frame; its row supplies only the picture. That goes
// through the pet lookup, which has the pet sheet cached first.
Model ItemIcons::GenerateItemStarIcon_Rune(int32_t runeId) {
    Model model = MakeModel(ItemType::Rune, runeId);
    if (const auto* rune = GetConfig<PBGlyphConfig>(runeId))
        model.Icon = IconLookups::GetPetImageByAvatarName(rune->glyphiconname());
    return model;
}

Model ItemIcons::GenerateItemStarIcon_Skins(int32_t skinPartId) {
    Model model = MakeModel(ItemType::Skins, skinPartId);
    // The frame tells the rarity, so it stays empty when the row that holds the rarity is missing.
    model.frame = nullptr;
    if (const auto* skin = GetConfig<PBSkinAttributeConfig>(skinPartId)) {
        const bool isRare = skin->skinpartrarity() == RARE_SKIN;
        model.frame = SpriteCache::GetButtonIconSprite(isRare ? ViewItemType::Frame_IconEquip_Rare
                                                              : ViewItemType::Frame_IconEquip_Epic);
        // Skin pictures are looked up as gear pictures, which also has the equipment sheet cached.
        model.Icon = IconLookups::GetGearImage(skin->skiniconresourcename());
    }
    return model;
}

Model ItemIcons::GenerateItemStarIcon_Chest(int32_t chestId, CustomDouble amount) {
    Model model = MakeModel(ItemType::Chest, chestId);
    // Needs no check of its own, since the lookup falls back to a common chest for an unknown id.
    model.Icon = IconLookups::GetChestIconSprite(chestId);
    model.currencyCount = amount;
    return model;
}

// The chests of the season pass are drawn with their frame, so they fill the icon as one.
Model ItemIcons::GenerateItemStarIcon_Pass_Chest(int32_t chestId) {
    return {.type = ItemType::PassChest, .id = chestId, .frame = IconLookups::GetChestIconSprite(chestId)};
}

Model ItemIcons::GenerateItemStarIcon_Pass_Vip() {
    // The pass has no id of its own, so 0 is stored.
    Model model = MakeModel(ItemType::PassVip, 0);
    model.Icon = SpriteCache::GetSprite("icon_passport");
    return model;
}

Model ItemIcons::GenerateItemStarIcon_Currency(int32_t currencyType, CustomDouble amount) {
    Model model = MakeModel(ItemType::Currency, currencyType);
    model.Icon = SpriteCache::GetCurrencyIconSprite(currencyType);
    // Rounds down, so 12.9 is shown as 12 and the player never reads more than there is.
    model.currencyCount = std::floor(double(amount));  // as the bar of currencies tells it
    // Of the currencies, only pass points set this flag.
    model.isGetTip = currencyType == CurrencyType::PASS_POINT;
    return model;
}

Model ItemIcons::GenerateItemStarIcon_Pet(int32_t petId) { return MakePetModel(ItemType::Pet, petId); }

Model ItemIcons::GenerateItemStarIcon_Pet(int32_t petId, int32_t star) {
    Model model = GenerateItemStarIcon_Pet(petId);
    model.star = star;
    return model;
}

Model ItemIcons::GenerateItemStarIcon_PetFragment(int32_t petId) {
    return MakePetModel(ItemType::PetFragment, petId);
}

Model ItemIcons::GenerateItemStarIcon_PetFragment(int32_t petId, CustomDouble fragmentCount) {
    // The model is built in full first; the count is the one thing this overload adds.
    Model model = GenerateItemStarIcon_PetFragment(petId);
    model.currencyCount = fragmentCount;
    return model;
}

std::optional<Model> ItemIcons::GenerateItemViewModelFromItemType(int32_t itemType, int32_t itemId,
                                                                  CustomDouble itemNum) {
    // Stops NaN and infinity before the type is looked at, so a bad amount also rejects a hero or
    // a piece of gear, whose icons don't use the amount.
    if (!std::isfinite(double(itemNum))) return std::nullopt;
    switch (itemType) {
        // Experience and steps are drawn as currencies, so their item id is used as the currency
        // type.
        case RewardTypeIdentifies::CURRENCY_TYPE:
        case RewardTypeIdentifies::EXP_TYPE:
        case RewardTypeIdentifies::STEP_TYPE:
            return GenerateItemStarIcon_Currency(itemId, itemNum);
        // Gear, heroes, skins and runes drop the amount; a caller that wants to show it must do so
        // itself. An unknown id still yields a model here, because nullopt stands only for a bad
        // amount or an unhandled type.
        case RewardTypeIdentifies::GEAR_TYPE:
            return GenerateItemStarIcon_Gear(itemId);
        case RewardTypeIdentifies::HERO_TYPE:
            return GenerateItemStarIcon_Hero(itemId);
        case RewardTypeIdentifies::SKIN_TYPE:
            return GenerateItemStarIcon_Skins(itemId);
        case RewardTypeIdentifies::PET_FRAGNEBT_TYPE:
            return GenerateItemStarIcon_PetFragment(itemId, itemNum);
        case RewardTypeIdentifies::RUNE_TYPE:
            return GenerateItemStarIcon_Rune(itemId);
        case RewardTypeIdentifies::CHEST:
            return GenerateItemStarIcon_Chest(itemId, itemNum);
        default:
            return std::nullopt;
    }
}

std::string ItemIcons::GetCurrencyName(int32_t currencyType) {
    // Currency 3 reads the text "currency_name_3".
    return GetText(fmt::format("currency_name_{}", currencyType));
}

std::string ItemIcons::GetCurrencyGetDescString(int32_t currencyType) {
    return MakeList(fmt::format("currency.get.{}", currencyType), "getIcon");
}

std::string ItemIcons::GetCurrencySpendDescString(int32_t currencyType) {
    return MakeList(fmt::format("currency.spend.{}", currencyType), "spendIcon");
}

}  // namespace game
