#include "assets/asset_bundle_extension.h"

#include "engine/base/log.h"
#include "engine/files/bundle.h"

namespace game {
namespace {

std::string_view WithoutEnding(std::string_view name) {
    constexpr std::string_view ENDING = ".png";
    return name.ends_with(ENDING) ? name.substr(0, name.size() - ENDING.size()) : name;
}

}  // namespace

engine::SpriteRef AssetBundleExtension::LoadSprite(const engine::Bundle& assetBundle,
                                                   std::string_view sheetPath, std::string_view name) {
    if (name.empty()) return nullptr;
    const auto sheet = assetBundle.ReadSheet(sheetPath);
    if (!sheet) {
        engine::LogWarning(sheet.GetError().message);
        return nullptr;
    }
    for (const engine::SpriteRef& sprite : *sheet)
        if (WithoutEnding(sprite->name) == WithoutEnding(name)) return sprite;
    return nullptr;
}

}  // namespace game
