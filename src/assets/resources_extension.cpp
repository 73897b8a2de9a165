/*
 * Loads a sheet and its sprite table from the resource store and picks one sprite by name. Each
 * call decodes the whole sheet again, so callers that need many sprites pay for it every time.
 * Failures in reading are logged; a name that isn't on the sheet is not.
 */
#include "assets/resources_extension.h"

#include "assets/asset_manager.h"
#include "assets/picture_ending.h"
#include "engine/base/log.h"
#include "engine/draw/picture.h"
#include "engine/files/sprite_table.h"

namespace game {
namespace {

engine::Result<std::vector<engine::Sprite>> ReadSheet(const std::string& file) {
    const auto picture = AssetManager::LoadAssetFromResources(file);
    if (!picture) return picture.GetError();
    // The table lies beside the picture, under the picture's full name plus the table ending.
    const auto table = AssetManager::LoadAssetFromResources(file + std::string(engine::SPRITE_TABLE_ENDING));
    if (!table) return table.GetError();
    auto pixels = engine::DecodePicture(*picture);
    if (!pixels) return engine::Error{fmt::format("resource {}: {}", file, pixels.GetError().message)};
    auto sprites = engine::ReadSpriteTable(*table, pixels->width, pixels->height);
    if (!sprites) return engine::Error{fmt::format("resource {}: {}", file, sprites.GetError().message)};
    const auto shared = std::make_shared<engine::Picture>(std::move(*pixels));
    // The sprites share one picture. A single sprite that is kept therefore keeps the pixels of
    // its whole sheet in memory.
    for (engine::Sprite& sprite : *sprites) sprite.picture = shared;
    return sprites;
}

}  // namespace

engine::SpriteRef ResourcesExtension::LoadSpriteFromSheet(const std::string& sheetPath,
                                                          std::string_view spriteName) {
    // Taking the ending off and putting it back makes "icons" and "icons.png" the same file.
    const auto sprites = ReadSheet(fmt::format("{}{}", WithoutPictureEnding(sheetPath), PICTURE_ENDING));
    if (!sprites) {
        engine::LogWarning(sprites.GetError().message);
        return nullptr;
    }
    for (const engine::Sprite& sprite : *sprites)
        if (WithoutPictureEnding(sprite.name) == WithoutPictureEnding(spriteName))
            return std::make_shared<const engine::Sprite>(sprite);
    return nullptr;
}

}  // namespace game
