#pragma once
#include <string>
#include <string_view>

namespace game {

// Tells which bundle holds a page template, and names the bundles.
class AssetBundleConfigMap {
  public:
    // Every packed asset's path begins with it; the bundle's name without its ending comes next.
    static constexpr std::string_view ASSET_ROOT = "Assets/_MarchlitQuest/Res/AssetBundles_BuildIn/";

    static constexpr const char* AB_LOADING = "ab_loading.ab";
    static constexpr const char* AB_STARTUP = "ab_startup.ab";
    static constexpr const char* AB_CONFIGS = "ab_configs.ab";
    static constexpr const char* AB_BATTLE = "ab_battle.ab";
    static constexpr const char* AB_UI = "ab_ui.ab";
    static constexpr const char* AB_AUDIO = "ab_audio.ab";
    static constexpr const char* AB_BATTLE_ANIMATION = "ab_battle_animations.ab";
    static constexpr const char* AB_SHADER = "ab_shader.ab";
    static constexpr const char* AB_EQUIP = "ab_equipments.ab";
    static constexpr const char* AB_STORE = "ab_store.ab";
    static constexpr const char* AB_PET_ANIMATION = "ab_pet_animation.ab";
    static constexpr const char* AB_RUNE = "ab_rune.ab";
    static constexpr const char* NETWORK_SILENCE_AB_STORY =
        "ab_story.ab";  // comes with the silent download only

    // Everything that isn't listed lies in the start-up bundle. Letter case counts.
    static std::string GetAssetBundleNameOfAsset(std::string_view assetPath);
};

}  // namespace game
