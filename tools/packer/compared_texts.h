#pragma once
#include <filesystem>
#include <string>

namespace packer {

class Faults;

// A list of fingerprints, one for each text in each language, by which FindOutdated knows what has changed.
// It is written anew by whoever has held the translations against English.
std::string WriteComparedTexts(const std::filesystem::path& texts);

// Names the translations that stayed as they were in the list while their English changed. Whoever changes a
// text in all languages hears nothing.
void FindOutdated(const std::filesystem::path& texts, const std::filesystem::path& compared,
                  Faults& outdated);

}  // namespace packer
