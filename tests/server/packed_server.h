#pragma once
#include <filesystem>

namespace server {

// The folder of what the packer makes for the server of the real tables. Packed once for all tests of a run.
const std::filesystem::path& GetServerContent();

}  // namespace server
