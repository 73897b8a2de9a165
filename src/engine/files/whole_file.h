#pragma once
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/base/result.h"

namespace engine {

// All bytes of a file, or the Error that says why there are none. Callable from any thread, like its
// counterpart.
Result<std::string> ReadFile(const std::filesystem::path& file);

// Writes a whole file, with the folders above it. It is written beside the old one and then takes its place,
// so that nobody ever reads half of it.
Result<void> WriteFile(const std::filesystem::path& file, std::string_view bytes);

// The same for what nobody could bring back. If the phone loses its power, the old file or the new one is
// there afterwards, and never an empty one. That takes some milliseconds.
Result<void> WriteFileSafely(const std::filesystem::path& file, std::string_view bytes);

}  // namespace engine
