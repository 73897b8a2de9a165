/*
 * Finds one sprite on a bundle's sheet by name; a sheet that can't be read is logged and, like a
 * missing sprite, gives an empty reference.
 */
#include "assets/asset_bundle_extension.h"

#include "assets/picture_ending.h"
#include "engine/base/log.h"
#include "engine/files/bundle.h"

namespace game {

engine::SpriteRef AssetBundleExtension::LoadSprite(const engine::Bundle& assetBundle,
                                                   std::string_view sheetPath, std::string_view name) {
    if (name.empty()) return nullptr;
    const auto sheet = assetBundle.ReadSheet(sheetPath);
    if (!sheet) {
        engine::LogWarning(sheet.GetError().message);
        return nullptr;
    }
    // Both names lose their ending first, so either may carry it; the first match wins.
    for (const engine::SpriteRef& sprite : *sheet)
        if (WithoutPictureEnding(sprite->name) == WithoutPictureEnding(name)) return sprite;
    return nullptr;
}

}  // namespace game
