#pragma once
#include <string>
#include <string_view>

#include "assets/patch_meta.h"
#include "engine/scene/routine.h"

namespace game {

// Fetches the pieces of the patch that are needed only later in the game, such as the pictures of later
// stories. It does so while the player plays: one piece at a time, each written beside the game. What fails
// is listed again at the next start.
class SilenceDowndownManager {
  public:
    // Such pieces have this word in their path.
    static constexpr std::string_view SILENCE_PATH = "Silence";
    static bool IsSilencePath(std::string_view path) {
        return path.find(SILENCE_PATH) != std::string_view::npos;
    }

    // Lists what the device lacks: nothing when the start-up fetches these pieces too. A download that still
    // runs for an earlier list ends.
    static void SetMetaJson(const PatchMeta& serverMeta, const std::string& siteBaseUrl);
    // Once the player has logged in.
    static void StartDownload();
    static bool IsDownloading() { return s_download.IsRunning(); }
    static const std::vector<PatchPieceMeta>& GetPieces() { return s_meta.pieces; }

  private:
    static engine::Routine Download(PatchMeta meta, std::string siteBaseUrl);

    static inline PatchMeta s_meta;  // its pieces are those that are missing
    static inline std::string silenceSiteBaseUrl;
    static inline engine::RoutineHandle s_download;
};

}  // namespace game
