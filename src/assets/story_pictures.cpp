#include "assets/story_pictures.h"

#include "assets/asset_bundle_config_map.h"
#include "assets/asset_manager.h"
#include "assets/sprite_cache.h"
#include "engine/base/static_state.h"
#include "engine/files/bundle.h"

namespace game {
namespace {

constexpr int LAST_BUILT_IN_SHEET = 4;
constexpr int LAST_SHEET = 9;

void CacheStorySheets(const engine::Bundle& bundle, int first, int last) {
    for (int number = first; number <= last; ++number)
        SpriteCache::CacheSpritesInSheet(bundle, fmt::format("story_photo_sheets{}.png", number));
}

const engine::StaticState s_storyPicturesState(engine::StaticState::OfProcess,
                                               StoryPictures::isBeenLoadIn_NETWORK_AB_STORY,
                                               StoryPictures::isSilenceDownloadWhenLoading,
                                               StoryPictures::OpenSilencePopup);

}  // namespace

engine::SpriteRef StoryPictures::LoadSprite(std::string_view spriteName, const std::string& localAssetBundle,
                                            const std::string& networkAssetBundle, std::string_view sheetPath,
                                            std::string_view extension) {
    if (engine::SpriteRef known = SpriteCache::LoadCachedSprite(spriteName, extension)) return known;
    AssetManager::BundleRef bundle;
    if (spriteName.find("_init") != std::string_view::npos) {
        bundle = AssetManager::LoadAssetBundleFromStreamingAssetsWithName(localAssetBundle);
    } else {
        if (!isBeenLoadIn_NETWORK_AB_STORY) CacheSpritesIn_NETWORK_AB_STORY();
        bundle = AssetManager::LoadNetworkSilenceAssetBundles(networkAssetBundle);
    }
    if (bundle) SpriteCache::CacheSpritesInSheet(*bundle, sheetPath);
    return SpriteCache::LoadCachedSprite(spriteName, extension);
}

void StoryPictures::CacheSpriteIn_AB_STORY() {
    if (const auto bundle =
            AssetManager::LoadAssetBundleFromStreamingAssetsWithName(AssetBundleConfigMap::AB_UI))
        CacheStorySheets(*bundle, 1, LAST_BUILT_IN_SHEET);
}

void StoryPictures::CacheSpritesIn_NETWORK_AB_STORY() {
    const auto bundle =
        AssetManager::LoadNetworkSilenceAssetBundles(AssetBundleConfigMap::NETWORK_SILENCE_AB_STORY);
    if (!bundle) return CheckNeedToDownloadSilencePopup();
    CacheStorySheets(*bundle, LAST_BUILT_IN_SHEET + 1, LAST_SHEET);
    isBeenLoadIn_NETWORK_AB_STORY = true;
}

void StoryPictures::CheckNeedToDownloadSilencePopup() {
    if (OpenSilencePopup) OpenSilencePopup([] { isSilenceDownloadWhenLoading = true; });
}

}  // namespace game
