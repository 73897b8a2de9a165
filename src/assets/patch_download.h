#pragma once
#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/result.h"
#include "engine/scene/routine.h"

namespace game {

// One file to fetch from the patch site.
struct PatchDownload {
    std::string url;
    std::filesystem::path file;
    std::string md5;
    std::vector<std::pair<std::string, std::string>> headers;
    int timeOutSeconds = 300;

    // Fetches the file and puts it in its place, complete and with the right MD5, or leaves the place as it
    // was. Checking and writing happen beside the game. `result` must outlive the routine; its error is a
    // text for the player, and empty when the transfer failed.
    engine::Routine Run(engine::Result<void>& result) const;
};

}  // namespace game
