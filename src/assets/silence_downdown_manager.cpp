/*
 * Keeps the list of silent patch pieces that the device lacks and fetches them one after another
 * in a routine. SetMetaJson has to come before StartDownload, which does nothing when the list is
 * empty. The list isn't shortened as pieces arrive; it changes only with the next SetMetaJson.
 */
#include "assets/silence_downdown_manager.h"

#include "assets/patch_download.h"
#include "assets/story_pictures.h"
#include "engine/base/log.h"
#include "engine/base/static_state.h"
#include "engine/scene/engine.h"

namespace game {
namespace {

constexpr int LONG_ENOUGH = 3600;  // nobody waits for it, also on a slow line
const engine::StaticState s_silenceDowndownManagerState(engine::StaticState::OfProcess,
                                                        [] { SilenceDowndownManager::SetMetaJson({}, ""); });

}  // namespace

void SilenceDowndownManager::SetMetaJson(const PatchMeta& serverMeta, const std::string& siteBaseUrl) {
    // Stops the old download first, before the list is replaced.
    s_download.Stop();
    // Version and mode are needed later for addresses and places; the pieces are filled in below.
    s_meta = {serverMeta.version, serverMeta.mode, {}};
    silenceSiteBaseUrl = siteBaseUrl;
    if (StoryPictures::isSilenceDownloadWhenLoading) return;
    for (const PatchPieceMeta& piece : serverMeta.pieces)
        if (IsSilencePath(piece.path) && serverMeta.IsMissing(piece)) s_meta.pieces.push_back(piece);
}

void SilenceDowndownManager::StartDownload() {
    s_download.Stop();
    if (!s_meta.pieces.empty())
        s_download = engine::Engine::Current().GetRoutines().Start(Download(s_meta, silenceSiteBaseUrl));
}

// Meta and address are taken by value, so the routine has its own copies while the static ones may
// change.
engine::Routine SilenceDowndownManager::Download(PatchMeta meta, std::string siteBaseUrl) {
    for (const PatchPieceMeta& piece : meta.pieces) {
        // This also skips a path listed twice once the first has been stored. Past this line
        // GetLocalFile is known to give a place, which is why its result is used unchecked below.
        if (!meta.IsMissing(piece)) continue;  // it came before the app was started anew
        engine::Result<void> result;
        const PatchDownload download{
            .url = meta.GetBaseUrl(siteBaseUrl) + piece.path,
            .file = *meta.GetLocalFile(piece),
            .md5 = piece.md5,
            .timeOutSeconds = LONG_ENOUGH,
        };
        co_await download.Run(result);
        // One failure doesn't end the loop; the remaining pieces are still tried.
        if (!result)
            engine::LogWarning(
                fmt::format("{} comes another time: {}", piece.path, result.GetError().message));
    }
}

}  // namespace game
