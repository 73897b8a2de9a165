#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace packer {

class Cache;
class Faults;
class Packages;

// Plays every score of the folder (score.h tells how they are written) and packs the sound into "ab_audio.ab"
// under its file's name.
std::vector<std::function<void()>> PackSounds(const std::filesystem::path& sounds,
                                              const std::string& synthesizerKey, Cache& cache,
                                              Packages& packages, Faults& faults);

}  // namespace packer
