/*
 * Brings the downloaded files up to date before the game goes on. The server's answer names a meta
 * file and its MD5; that file is fetched if the local copy doesn't match, and it lists the pieces,
 * of which the missing ones are downloaded one by one. Control passes from a network callback to
 * routines, and s_allFinished tells the waiting start routine that the last piece is there.
 * Failures end in ShowFailedAlert and leave that flag false. For the build side,
 * GetPatchMetaAtRoot makes the same kind of list from a folder.
 */
#include "assets/hot_patch_manager.h"

#include "app/file_util.h"
#include "app/texts.h"
#include "assets/asset_bundles_utility.h"
#include "assets/patch_download.h"
#include "assets/silence_downdown_manager.h"
#include "assets/story_pictures.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/static_state.h"
#include "engine/files/whole_file.h"
#include "engine/scene/engine.h"
#include "net/api_manager.h"
#include "proto/messages.pb.h"

namespace game {
namespace {

namespace fs = std::filesystem;

constexpr const char* META_FILE = "meta.json";

marchlit::protobuf::HotPatchCheckRequest MakeRequest() {
    const engine::DeviceFacts& facts = engine::Device::Current().facts;
    marchlit::protobuf::HotPatchCheckRequest request;
    request.set_appmainversion(facts.appVersion);
    // Any platform other than iOS is sent as 1.
    request.set_platform(facts.platform == "iOS" ? 2 : 1);
    return request;
}

const engine::StaticState s_hotPatchManagerState(engine::StaticState::OfProcess,
                                                 HotPatchManager::UpdateMessageCallback,
                                                 HotPatchManager::OpenRetryAlert);

}  // namespace

engine::Routine HotPatchManager::StartHotPatchManager_BlockedMode() {
    if (UpdateMessageCallback) UpdateMessageCallback(GetText("loading.top.check"), "...");
    engine::Device::Current().SetKeepAwake(true);
    // Must come before the request: a true left by an earlier run would end the wait below at
    // once.
    s_allFinished[PatchMode::BLOCKED] = false;
    RequestServerMetaFile(PatchMode::BLOCKED);
    // DownloadPieceFiles sets the flag after the last piece. A failure leaves it false, so this
    // routine goes on waiting while the player sees the alert.
    co_await engine::Until([] { return s_allFinished[PatchMode::BLOCKED]; });
}

void HotPatchManager::RequestServerMetaFile(PatchMode mode) {
    APIManager::Request_HotPatchCheck(
        MakeRequest(), [mode](const Response& response) { OnRequestServerMetaFileFinished(mode, response); });
}

void HotPatchManager::OnRequestServerMetaFileFinished(PatchMode mode, const Response& response) {
    const bool hasPatch = response.isSuccess && response.data && response.data->has_hotpatchcheck();
    const auto* patch = hasPatch ? &response.data->hotpatchcheck() : nullptr;
    // An answer without an address or an MD5 is treated like no answer, since the download needs
    // both.
    if (!patch || patch->metaurl().empty() || patch->metamd5().empty()) {
        // APIManager has already told the player that his app is too old.
        if (response.errorCode == APIManager::ErrorCode::MUST_UPGRADE) return;
        return ShowFailedAlert(response.errorMessage.empty() ? GetText("alert.connectionerror.desc")
                                                             : response.errorMessage);
    }
    const fs::path file =
        fs::path(AssetBundlesUtility::GetHotPatchFolderPath_Output(mode, -1, true)) / META_FILE;
    // A local meta file that fits the server's MD5 is used as it is, which saves the download but
    // still checks the pieces.
    if (HasFile(file, patch->metamd5())) return HandleMetaJsonFile(mode, file, patch->sitebaseurl());
    engine::Engine::Current().GetRoutines().Start(
        UpdateMetaFile(mode, patch->metaurl(), file, patch->metamd5(), patch->sitebaseurl()));
}

// The parameters are taken by value because the routine runs on after the response they came from
// may be gone.
engine::Routine HotPatchManager::UpdateMetaFile(PatchMode mode, std::string url, fs::path file,
                                                std::string md5, std::string siteBaseUrl) {
    engine::Result<void> result;
    const PatchDownload download{url, file, md5, APIManager::GetHttpHeaders(url)};
    co_await download.Run(result);
    if (result) co_return HandleMetaJsonFile(mode, file, siteBaseUrl);
    engine::LogWarning(result.GetError().message);
    ShowFailedAlert("");
}

void HotPatchManager::HandleMetaJsonFile(PatchMode mode, const fs::path& file,
                                         const std::string& siteBaseUrl) {
    const auto text = engine::ReadFile(file);
    const auto meta = text ? PatchMeta::FromJson(*text) : text.GetError();
    if (!meta) {
        engine::LogError(meta.GetError().message);
        return ShowFailedAlert("");
    }
    SilenceDowndownManager::SetMetaJson(*meta, siteBaseUrl);
    // An earlier run is stopped first, so that two routines don't fetch the same pieces into the
    // same files.
    s_downloadPiecesHandle.Stop();
    s_downloadPiecesHandle =
        engine::Engine::Current().GetRoutines().Start(DownloadPieceFiles(mode, *meta, siteBaseUrl));
}

std::vector<PatchPieceMeta> HotPatchManager::GetNeedUpdatePatchPieces(const PatchMeta& meta) {
    std::vector<PatchPieceMeta> needed;
    for (const PatchPieceMeta& piece : meta.pieces) {
        // Pieces for the silent download are left out here, unless the switch in StoryPictures
        // asks for them during loading.
        const bool isForLater =
            SilenceDowndownManager::IsSilencePath(piece.path) && !StoryPictures::isSilenceDownloadWhenLoading;
        if (!isForLater && meta.IsMissing(piece)) needed.push_back(piece);
    }
    return needed;
}

// Downloads one piece after the other, and stops at the first that fails. The player may then start the app
// anew, which fetches what is still missing.
engine::Routine HotPatchManager::DownloadPieceFiles(PatchMode mode, PatchMeta meta, std::string siteBaseUrl) {
    const std::vector<PatchPieceMeta> pieces = GetNeedUpdatePatchPieces(meta);
    for (size_t i = 0; i < pieces.size(); ++i) {
        // The number shown is that of the finished pieces: with three to fetch, the player sees
        // 0/3, 1/3 and 2/3.
        if (UpdateMessageCallback)
            UpdateMessageCallback(GetText("loading.top.download"), fmt::format("{}/{}", i, pieces.size()));
        const std::string url = meta.GetBaseUrl(siteBaseUrl) + pieces[i].path;
        engine::Result<void> result;
        const PatchDownload download{url, *meta.GetLocalFile(pieces[i]), pieces[i].md5,
                                     APIManager::GetHttpHeaders(url)};
        co_await download.Run(result);
        if (!result) {
            engine::LogWarning(result.GetError().message);
            co_return ShowFailedAlert("");
        }
    }
    // Reached once all pieces have arrived, or right away when none was missing.
    engine::Device::Current().SetKeepAwake(false);
    s_allFinished[mode] = true;
}

// An empty message stands for the general text about a failed download.
void HotPatchManager::ShowFailedAlert(const std::string& errorMsg) {
    const std::string text = errorMsg.empty() ? GetText("hotpatch.download.file.error.desc") : errorMsg;
    engine::LogWarning("the patch failed: " + text);
    if (OpenRetryAlert) OpenRetryAlert(text);
}

PatchMeta HotPatchManager::GetPatchMetaAtRoot(const fs::path& rootPath, int64_t version, PatchMode mode) {
    PatchMeta meta{version, mode, {}};
    std::error_code error;
    // With the error code, a root that can't be opened gives an empty walk, and so a meta without
    // pieces, where the other form would throw.
    for (const auto& entry : fs::recursive_directory_iterator(rootPath, error)) {
        // The slash in front is part of the format, because DownloadPieceFiles puts the path
        // straight behind the base URL. Below the root "out/Android", the file
        // "out/Android/Lua/a.lua" becomes "/Lua/a.lua".
        const std::string path = "/" + entry.path().lexically_relative(rootPath).generic_string();
        // The check for a regular file is needed because folders such as "Android.ab" have an
        // extension as well.
        const bool isPiece = entry.is_regular_file() && entry.path().has_extension() &&
                             !path.ends_with(".meta") && path.find(".DS_Store") == std::string::npos;
        if (!isPiece) continue;
        if (const auto md5 = HashUtil::CalculateMD5(entry.path())) meta.pieces.push_back({path, *md5});
    }
    return meta;
}

}  // namespace game
