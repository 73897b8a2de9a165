#pragma once
#include <filesystem>
#include <map>
#include <mutex>
#include <string>
#include <string_view>

#include "engine/base/result.h"
#include "packer/art/canvas.h"

namespace packer {

// A set of drawn icons as the package registry delivers it: one JSON file with the SVG text of each. The file
// is large and read only when an icon is first asked for.
class IconSet {
  public:
    explicit IconSet(std::filesystem::path file) : m_file(std::move(file)) {}

    // The icon on a square canvas of that size, turned clockwise. One-colour icons come in white.
    engine::Result<Canvas> Draw(const std::string& name, int size, float degrees) const;

  private:
    struct Icon {
        std::string body;
        float width = 0;
        float height = 0;
    };
    void Load() const;

    std::filesystem::path m_file;
    mutable std::once_flag m_once;
    mutable std::map<std::string, Icon> m_icons;
};

}  // namespace packer
