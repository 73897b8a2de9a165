#include "assets/packed_assets.h"

#include "assets/asset_bundle_config_map.h"
#include "assets/asset_bundle_manager.h"
#include "assets/asset_manager.h"
#include "engine/base/log.h"
#include "engine/figure/skeleton_data.h"
#include "engine/files/bundle.h"
#include "engine/files/bundle_manifest.h"
#include "engine/scene/template.h"

namespace game {
namespace {

constexpr std::string_view PICTURE_ENDING = ".png";

std::string_view WithoutEnding(std::string_view name) {
    return name.ends_with(PICTURE_ENDING) ? name.substr(0, name.size() - PICTURE_ENDING.size()) : name;
}

engine::SpriteRef ReadSprite(const engine::BundleManifest::SpritePlace& place, std::string_view name) {
    const auto bundle = AssetManager::LoadAssetBundleFromStreamingAssetsWithName(place.bundle);
    if (!bundle) return nullptr;
    const auto sheet = bundle->ReadSheet(place.sheet);
    if (!sheet) {
        engine::LogError(sheet.GetError().message);
        return nullptr;
    }
    for (const engine::SpriteRef& sprite : *sheet)
        if (WithoutEnding(sprite->name) == WithoutEnding(name)) return sprite;
    return nullptr;
}

}  // namespace

engine::SpriteRef PackedAssets::FindSprite(std::string_view name) {
    if (const auto known = m_sprites.find(name); known != m_sprites.end()) return known->second;
    const engine::BundleManifest* manifest = AssetBundleManager::GetManifest();
    if (!manifest) return nullptr;
    auto place = manifest->sprites.find(name);
    if (place == manifest->sprites.end()) place = manifest->sprites.find(WithoutEnding(name));
    if (place == manifest->sprites.end()) return nullptr;
    engine::SpriteRef sprite = ReadSprite(place->second, name);
    if (sprite) m_sprites.emplace(name, sprite);
    return sprite;
}

TemplateRef PackedAssets::FindTemplate(std::string_view name) {
    const std::string bundleName = AssetBundleConfigMap::GetAssetBundleNameOfAsset(name);
    if (const auto bundle = AssetManager::LoadAssetBundleFromStreamingAssetsWithName(bundleName))
        if (bundle->FindAsset(name)) return LoadTemplate(*bundle, name);
    // A short name doesn't tell its bundle: those that are loaded are asked in turn.
    for (const std::string& other : AssetBundleManager::GetAllLoadedAssetBundleNames()) {
        const LoadedAssetBundle* loaded = AssetBundleManager::GetLoadedAssetBundle(other);
        if (loaded && loaded->m_AssetBundle->FindAsset(name))
            return LoadTemplate(*loaded->m_AssetBundle, name);
    }
    return nullptr;
}

engine::SkeletonRef PackedAssets::FindSkeleton(std::string_view name) {
    if (const auto known = m_skeletons.find(name); known != m_skeletons.end()) return known->second;
    const std::string asset = fmt::format("{}_SkeletonData.asset", name);
    for (const char* bundleName : {AssetBundleConfigMap::AB_BATTLE_ANIMATION, AssetBundleConfigMap::AB_PET_ANIMATION}) {
        const auto bundle = AssetManager::LoadAssetBundleFromStreamingAssetsWithName(bundleName);
        if (!bundle || !bundle->FindAsset(asset)) continue;
        const auto skeleton = engine::SkeletonData::Load(*bundle, name);
        if (skeleton) return m_skeletons.emplace(name, *skeleton).first->second;
        engine::LogError(skeleton.GetError().message);
    }
    return nullptr;
}

TemplateRef PackedAssets::LoadTemplate(const engine::Bundle& bundle, std::string_view name) {
    static std::map<std::string, std::weak_ptr<const engine::Template>> s_templates;
    const std::string* path = bundle.FindAsset(name);
    if (!path) {
        engine::LogWarning(fmt::format("{} has no template {}", bundle.GetName(), name));
        return nullptr;
    }
    auto& known = s_templates[bundle.GetName() + "/" + *path];
    if (TemplateRef alive = known.lock()) return alive;
    const auto text = bundle.Read(*path);
    const auto parsed = text ? engine::Template::Parse(*path, *text) : text.GetError();
    if (!parsed) {
        engine::LogError(parsed.GetError().message);
        return nullptr;
    }
    known = *parsed;
    return *parsed;
}

}  // namespace game
