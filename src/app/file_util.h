#pragma once
#include <filesystem>
#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/base/result.h"

namespace game {

class HashUtil {
  public:
    // The file's MD5 digest as 32 lower-case hexadecimal digits.
    static engine::Result<std::string> CalculateMD5(const std::filesystem::path& filename);
    static std::string CalculateMD5OfText(std::string_view text);
};

// Paths as texts, with forward slashes on every platform.
class PathUtil {
  public:
    // Joined from left to right; a part that begins at the root drops those before it.
    static std::string CombinePath(std::initializer_list<std::string_view> parts);
    static std::string GetDirectoryName(std::string dir);
};

class DirectoryUtil {
  public:
    // Copies all but ".meta" files, with the folders below. Stops at the first file that is there already.
    static engine::Result<void> DirectoryCopy(const std::filesystem::path& sourceDirName,
                                              const std::filesystem::path& destDirName);
};

}  // namespace game
