#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "assets/patch_mode.h"
#include "engine/base/result.h"

namespace game {

// One file of a patch: its path below the patch folder, which begins with "/", and its MD5 in lower-case
// digits.
struct PatchPieceMeta {
    std::string path;
    std::string md5;
    friend bool operator==(const PatchPieceMeta&, const PatchPieceMeta&) = default;
};

// Whether the device has the file, just as it should be.
bool HasFile(const std::filesystem::path& file, const std::string& md5);

// What a patch consists of, as its file "meta.json" lists it.
struct PatchMeta {
    int64_t version = 0;
    PatchMode mode = PatchMode::BLOCKED;
    std::vector<PatchPieceMeta> pieces;

    // An error when it can't be read or lists no pieces. A piece without path or MD5 is left out.
    static engine::Result<PatchMeta> FromJson(std::string_view json);
    std::string ToJson() const;

    // The address below which its pieces lie.
    std::string GetBaseUrl(const std::string& siteBaseUrl) const;
    // Where a piece belongs on this device. Nothing, which is logged, for one that has no business there:
    // outside of the patch folder, among the bundles that the app shipped with, or in the place of the meta
    // file itself.
    std::optional<std::filesystem::path> GetLocalFile(const PatchPieceMeta& piece) const;
    // Whether the device still needs it.
    bool IsMissing(const PatchPieceMeta& piece) const;
};

}  // namespace game
