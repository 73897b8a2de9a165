#pragma once
#include <filesystem>
#include <map>
#include <string>

namespace battles {

// From now on the config tables are read straight from the files that people edit, so that a change can be
// tried at once; faults in them are told by the packer. A table can be replaced by a text like such a file.
void UseTables(const std::filesystem::path& folder, std::map<std::string, std::string> replaced = {});

}  // namespace battles
