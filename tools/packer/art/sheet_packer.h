#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace packer {

class Cache;
class Faults;
class Packages;
struct ArtKit;

// Draws the sprites of all art tables and puts them on their sheets. A table "ab_ui/gear_sheets.csv" gives
// the sheet "gear_sheets.png" of the bundle "ab_ui.ab"; a row that names another sheet goes there. The result
// is the work, sheet by sheet, to be run side by side.
//
// Columns: sprite, width, height, border (what a sliced image doesn't stretch: one number, or left bottom
// right top), drawing (see drawing.h), sheet.
std::vector<std::function<void()>> PackSheets(const std::filesystem::path& art, const ArtKit& kit,
                                              const std::string& kitKey, Cache& cache, Packages& packages,
                                              Faults& faults);

}  // namespace packer
