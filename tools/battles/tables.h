#pragma once
#include <filesystem>

namespace battles {

// From now on the config tables are read straight from the files that people edit, so that a change can be
// tried at once. Faults in them are told by the packer.
void UseTables(const std::filesystem::path& folder);

}  // namespace battles
