#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "engine/base/result.h"
#include "engine/draw/sprite.h"

namespace engine {

// Puts assets together into a file that Bundle opens. The same assets always give the same bytes.
class BundleWriter {
  public:
    void Add(std::string path, std::string bytes) { m_assets.push_back({std::move(path), std::move(bytes)}); }
    // A sheet: the PNG file of its picture and the sprites cut out of it, in the order in which they are
    // found.
    void AddSheet(const std::string& path, std::string png, const std::vector<Sprite>& sprites);

    // Writes beside the file and then takes its place, so that nobody ever reads half a bundle.
    Result<void> Save(const std::filesystem::path& file) const;

  private:
    struct Asset {
        std::string path;
        std::string bytes;
    };
    std::vector<Asset> m_assets;
};

}  // namespace engine
