#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/draw/sprite.h"

namespace game {

// The pictures that stories are told with. Those of the first stories, named "..._init", ship with the app;
// the others come with the silent download. When one of these is needed too early, the player may fetch them
// at once.
class StoryPictures {
  public:
    // The sheets of the downloaded story bundle are cached.
    static inline bool isBeenLoadIn_NETWORK_AB_STORY = false;
    // The start-up also fetches what is otherwise downloaded while the player plays.
    static inline bool isSilenceDownloadWhenLoading = false;

    // From the cache, else from the sheet in the built-in bundle ("..._init") or in the downloaded one.
    static engine::SpriteRef LoadSprite(std::string_view spriteName, const std::string& localAssetBundle,
                                        const std::string& networkAssetBundle, std::string_view sheetPath,
                                        std::string_view extension = ".png");
    static void CacheSpriteIn_AB_STORY();
    // Offers the download when it isn't there yet.
    static void CacheSpritesIn_NETWORK_AB_STORY();

    // Asks the player whether to start the app anew and fetch everything at once.
    static void CheckNeedToDownloadSilencePopup();
    // Opens the question; `onReload` comes before the app starts anew. Set by the room that has the boxes.
    static inline std::function<void(std::function<void()> onReload)> OpenSilencePopup;
};

}  // namespace game
