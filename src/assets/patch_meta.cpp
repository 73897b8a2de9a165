/*
 * Reads and writes the description of a patch and decides where its pieces belong on the device.
 * FromJson takes the mode number as it comes; GetLocalFile is the place that checks mode and path.
 * IsMissing builds on it and compares MD5s, so it reads the whole file each time.
 */
#include "assets/patch_meta.h"

#include "app/file_util.h"
#include "assets/asset_bundles_utility.h"
#include "assets/silence_downdown_manager.h"
#include "engine/base/json.h"
#include "engine/base/log.h"

namespace game {
namespace {

namespace fs = std::filesystem;
using engine::Json;

// BUILDIN and unknown numbers, which the cast in FromJson lets through, don't count as download
// modes.
bool IsDownloadMode(PatchMode mode) {
    return mode == PatchMode::HOTFIX || mode == PatchMode::BLOCKED || mode == PatchMode::SILENCE;
}

}  // namespace

bool HasFile(const fs::path& file, const std::string& md5) {
    // A file whose MD5 can't be computed counts as not there.
    const auto found = HashUtil::CalculateMD5(file);
    return found && *found == md5;
}

engine::Result<PatchMeta> PatchMeta::FromJson(std::string_view text) {
    const Json object = Json::Parse(text);
    if (!object.IsObject()) return engine::Error{"the patch's description can't be read"};
    PatchMeta meta{.version = object["version"].Whole(), .mode = PatchMode(object["mode"].Whole())};
    if (object["pieces"].Elements().empty()) return engine::Error{"the patch's description lists no pieces"};
    for (const Json& each : object["pieces"].Elements()) {
        PatchPieceMeta piece{each["path"].Text(), each["md5"].Text()};
        if (piece.path.empty() || piece.md5.empty())
            engine::LogWarning("a piece of the patch has no path or no MD5");
        else
            meta.pieces.push_back(std::move(piece));
    }
    return meta;
}

std::string PatchMeta::ToJson() const {
    Json::List list;
    for (const PatchPieceMeta& piece : pieces)
        list.push_back(Json::Object{{"path", piece.path}, {"md5", piece.md5}});
    return Json(Json::Object{{"version", version}, {"mode", int(mode)}, {"pieces", std::move(list)}}).Write();
}

std::string PatchMeta::GetBaseUrl(const std::string& siteBaseUrl) const {
    // The version follows the site's address directly, so that address must bring its own final
    // "/". No "/" is added at the end, because the paths of pieces begin with one.
    return fmt::format("{}{}/{}", siteBaseUrl, version, AssetBundlesUtility::GetPlatformName());
}

std::optional<fs::path> PatchMeta::GetLocalFile(const PatchPieceMeta& piece) const {
    // Leading slashes go first, since an absolute path would replace the patch folder when joined
    // with "/". A path of slashes only becomes empty: the search gives npos, which min cuts to the
    // size.
    const fs::path below =
        fs::path(piece.path.substr(std::min(piece.path.find_first_not_of('/'), piece.path.size())))
            .lexically_normal();
    // Normalizing leaves ".." only at the front of a relative path, so testing the first part is
    // enough: "/a/../b" becomes "b", but "/a/../../b" becomes "../b" and is refused. The test for
    // empty must come first, as an empty path has no first part to look at.
    const bool isFileBelow = !below.empty() && below.has_filename() && below.is_relative() &&
                             *below.begin() != ".." && below != "." && below != "meta.json" &&
                             piece.path.find('\0') == std::string::npos;
    if (isFileBelow && IsDownloadMode(mode)) {
        // What is needed later is looked for in one place, whatever patch it came with.
        const PatchMode place = SilenceDowndownManager::IsSilencePath(piece.path) ? PatchMode::SILENCE : mode;
        return fs::path(AssetBundlesUtility::GetHotPatchFolderPath_Output(place, -1, true)) / below;
    }
    engine::LogError(fmt::format("a piece of the patch is refused: {} in mode {}", piece.path, int(mode)));
    return std::nullopt;
}

bool PatchMeta::IsMissing(const PatchPieceMeta& piece) const {
    const std::optional<fs::path> file = GetLocalFile(piece);
    // A refused piece counts as not missing. Callers may therefore use GetLocalFile's result
    // without a check once this returned true.
    return file && !HasFile(*file, piece.md5);
}

}  // namespace game
