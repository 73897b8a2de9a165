#pragma once
#include <filesystem>
#include <string_view>

#include "engine/base/result.h"

namespace engine {

// Writes a whole file, with the folders above it. It is written beside the old one and then takes its place,
// so that nobody ever reads half of it. Callable from any thread.
Result<void> WriteFile(const std::filesystem::path& file, std::string_view bytes);

}  // namespace engine
