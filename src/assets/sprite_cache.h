#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "engine/draw/sprite.h"

namespace engine {
class Bundle;
}

namespace game {

enum class ViewItemType : int32_t;

// All sprites that are at hand, by name, with or without ".png". A sprite is found once its sheet has been
// cached: by the start-up, by the feature that needs it, or by a page template that names one of its sprites.
// Whatever isn't there is nothing, and its image stays empty.
class SpriteCache {
  public:
    static engine::SpriteRef GetSprite(std::string_view name) { return LoadCachedSprite(name, ".png"); }
    static engine::SpriteRef LoadCachedSprite(std::string_view name, std::string_view extension = ".png");
    // By what it is for: see SpriteCatalogue. Reads it from its sheet if need be.
    static engine::SpriteRef GetButtonIconSprite(ViewItemType type);
    static engine::SpriteRef GetCurrencyIconSprite(int currencyType);

    // Makes a sheet's sprites known. A sheet is read once; when two sheets have a sprite of the same name,
    // the one that was cached last is found.
    static void CacheSpritesInSheet(const engine::Bundle& bundle, std::string_view sheetPath);
    // For good: caching its sheet again doesn't bring it back.
    static void ReleaseCachedSprite(std::string_view name, std::string_view extension = ".png");

    // The sheets of one feature each.
    static void CacheSpritesIn_NETWORK_AB_STORE();
    static void CacheSpritesIn_NETWORK_AB_EQUIP();
    static void CacheSpritesIn_NETWORK_AB_RUNE();
    static void CacheSpritesIn_PET_AB_UI();
    static void CacheSpritesIn_BOOK_AB_UI();
    static void CacheSpritesIn_Adventure_AB_UI();
    static void CacheSpritesIn_Pass_AB_UI();
    static void CacheSpritesIn_DAILY_HEALTH_AB_UI();
    static void CacheSpritesIn_RUNE_AB_UI();
    static void CacheSpritesIn_FruitMachine();

    // As if the app had just been started. For tests, which bring sheets of their own.
    static void ForgetAllSprites();

  private:
    static inline std::map<std::string, engine::SpriteRef, std::less<>> s_cachedSprites;
    static inline std::set<std::string, std::less<>> s_cachedSheetPaths;
    // Sprites of the catalogue whose sheets aren't cached.
    static inline std::map<ViewItemType, engine::SpriteRef> s_itemIconSprites;
};

}  // namespace game
