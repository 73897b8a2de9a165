#pragma once
#include <filesystem>
#include <functional>
#include <vector>

namespace packer {

class Studio;

// Draws the sprites of all art tables. A table "ab_ui/gear_sheets.csv" gives the sheet "gear_sheets.png" of
// the bundle "ab_ui.ab"; a row that names another one in the column sheet goes there. The other columns are
// those of SpriteOrder. The result is the work, sheet by sheet, to be run side by side.
std::vector<std::function<void()>> PackSheets(const std::filesystem::path& art, const Studio& studio);

}  // namespace packer
