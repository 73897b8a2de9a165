#include "assets/patch_meta.h"

#include <nlohmann/json.hpp>

#include "app/file_util.h"
#include "assets/asset_bundles_utility.h"
#include "assets/silence_downdown_manager.h"
#include "engine/base/log.h"

namespace game {
namespace {

namespace fs = std::filesystem;
using nlohmann::json;

template <class T>
T Read(const json& object, const char* key) {
    const auto found = object.find(key);
    if (found == object.end()) return T{};
    if constexpr (std::is_same_v<T, std::string>)
        return found->is_string() ? found->get<T>() : T{};
    else
        return found->is_number_integer() ? found->get<T>() : T{};
}

bool IsDownloadMode(PatchMode mode) {
    return mode == PatchMode::HOTFIX || mode == PatchMode::BLOCKED || mode == PatchMode::SILENCE;
}

}  // namespace

bool HasFile(const fs::path& file, const std::string& md5) {
    const auto found = HashUtil::CalculateMD5(file);
    return found && *found == md5;
}

engine::Result<PatchMeta> PatchMeta::FromJson(std::string_view text) {
    const json object = json::parse(text, nullptr, false);
    if (!object.is_object()) return engine::Error{"the patch's description can't be read"};
    PatchMeta meta{.version = Read<int64_t>(object, "version"), .mode = PatchMode(Read<int>(object, "mode"))};
    const auto pieces = object.find("pieces");
    if (pieces == object.end() || !pieces->is_array() || pieces->empty())
        return engine::Error{"the patch's description lists no pieces"};
    for (const json& each : *pieces) {
        PatchPieceMeta piece;
        if (each.is_object()) piece = {Read<std::string>(each, "path"), Read<std::string>(each, "md5")};
        if (piece.path.empty() || piece.md5.empty())
            engine::LogWarning("a piece of the patch has no path or no MD5");
        else
            meta.pieces.push_back(std::move(piece));
    }
    return meta;
}

std::string PatchMeta::ToJson() const {
    json list = json::array();
    for (const PatchPieceMeta& piece : pieces) list.push_back({{"path", piece.path}, {"md5", piece.md5}});
    const json object{{"version", version}, {"mode", int(mode)}, {"pieces", std::move(list)}};
    return object.dump(-1, ' ', false, json::error_handler_t::replace);
}

std::string PatchMeta::GetBaseUrl(const std::string& siteBaseUrl) const {
    return fmt::format("{}{}/{}", siteBaseUrl, version, AssetBundlesUtility::GetPlatformName());
}

std::optional<fs::path> PatchMeta::GetLocalFile(const PatchPieceMeta& piece) const {
    const fs::path below =
        fs::path(piece.path.substr(std::min(piece.path.find_first_not_of('/'), piece.path.size())))
            .lexically_normal();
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
    return file && !HasFile(*file, piece.md5);
}

}  // namespace game
