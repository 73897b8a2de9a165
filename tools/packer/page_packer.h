#pragma once
#include <filesystem>

namespace packer {

class Faults;
class Packages;

// Packs the page templates, one XML file each: "ab_ui/Heros/HeroDetailPage.xml" becomes the asset
// "…/ab_ui/Heros/HeroDetailPage.prefab". Each is made once on trial, so that an unknown component, field,
// sprite or template is told with file and line. Call it when all sprites are packed.
void PackPages(const std::filesystem::path& pages, Packages& packages, Faults& faults);

}  // namespace packer
