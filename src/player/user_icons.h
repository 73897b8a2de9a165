#pragma once
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/draw/sprite.h"

namespace engine {
class IconText;
}

namespace game {

// How the player's things look: the sprites of classes and skin parts, and the icons that texts may hold.
// What the tables or the cached sheets don't have is nothing.
class UserIcons {
  public:
    static engine::SpriteRef GetClassSprite(int32_t classId);
    // Class 0 stands for all classes here.
    static engine::SpriteRef GetClassTypeSprite(int32_t classId);
    static engine::SpriteRef GetClassTypeBackgroundSprite(int32_t classId);
    // 1 armour, 2 hat, 3 weapon, 4 off hand.
    static engine::SpriteRef GetSkinPartIcon(int32_t partTypeId);

    // Names within a text, and the sprites that are drawn in their place.
    using TextIcons = std::vector<std::pair<std::string, engine::SpriteRef>>;
    static TextIcons GetClassTextIcons();     // of the names from GetClassIconName, 0 for all classes
    static TextIcons GetCurrencyTextIcons();  // of the names from GetCurrencyIconName

    // Give them to a text. One that has icons already keeps them.
    static void SetClassTextWithIconConfig(engine::IconText& target);
    static void SetCurrencyTextWithIconConfig(engine::IconText& target);
};

}  // namespace game
