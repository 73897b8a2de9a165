#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "assets/patch_meta.h"
#include "engine/scene/routine.h"

namespace game {

struct Response;

// Brings newer content onto the device without an update of the app. At each start it asks the server what
// the patch for this version consists of, and fetches what the device lacks. Pieces that are needed only
// later in the game are left to the SilenceDowndownManager.
class HotPatchManager {
  public:
    // Looks for a patch while the start-up goes on.
    static void StartHotPatchManager_SilentMode() { RequestServerMetaFile(PatchMode::SILENCE); }
    // Looks for a patch and waits until every piece of it is on the device.
    static engine::Routine StartHotPatchManager_BlockedMode();

    // Hears how far the download is, in a title and a text for the player.
    static inline std::function<void(const std::string& title, const std::string& description)>
        UpdateMessageCallback;
    // Tells the player that the patch has failed, and offers to start the app anew.
    static inline std::function<void(const std::string& text)> OpenRetryAlert;

    // Lists the pieces that the device lacks and needs at once.
    static std::vector<PatchPieceMeta> GetNeedUpdatePatchPieces(const PatchMeta& meta);

    // Describes every file below a folder as a piece of a patch, for the build that publishes it.
    static PatchMeta GetPatchMetaAtRoot(const std::filesystem::path& rootPath, int64_t version,
                                        PatchMode mode);

  private:
    static void RequestServerMetaFile(PatchMode mode);
    static void OnRequestServerMetaFileFinished(PatchMode mode, const Response& response);
    static engine::Routine UpdateMetaFile(PatchMode mode, std::string url, std::filesystem::path file,
                                          std::string md5, std::string siteBaseUrl);
    static void HandleMetaJsonFile(PatchMode mode, const std::filesystem::path& file,
                                   const std::string& siteBaseUrl);
    static engine::Routine DownloadPieceFiles(PatchMode mode, PatchMeta meta, std::string siteBaseUrl);
    static void ShowFailedAlert(const std::string& errorMsg);

    static inline engine::RoutineHandle s_downloadPiecesHandle;
    static inline std::map<PatchMode, bool> s_allFinished;  // by the mode of the check
};

}  // namespace game
