#pragma once
#include <filesystem>
#include <optional>
#include <string>

namespace server {

// Reads a whole file; nothing when it can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

std::string GetMd5(const std::string& text);

// Finds the file that an address below a folder names. Nobody climbs out of the folder.
std::optional<std::filesystem::path> FindFile(const std::filesystem::path& folder,
                                              const std::string& address);

}  // namespace server
