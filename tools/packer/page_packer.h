#pragma once
#include <filesystem>

namespace packer {

class Faults;
class Packages;

// Packs the page templates, one XML file each: "ab_ui/Heros/HeroDetailPage.xml" becomes the asset
// "…/ab_ui/Heros/HeroDetailPage.prefab". Whether the game can make them, the rehearsal finds out.
void PackPages(const std::filesystem::path& pages, Packages& packages, Faults& faults);

}  // namespace packer
