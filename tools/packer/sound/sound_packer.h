#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace packer {

class Cache;
class Faults;
class Packages;

// Plays every sound of the folder and packs it into "ab_audio.ab" under its file's name. A file is a score:
// one voice a row, with the columns instrument, tempo (beats a minute, on the first row), volume, side (-1
// left to 1 right) and notes. instruments.csv says how instruments sound. In music, which is played in an
// endless circle, a short voice begins again until the longest one ends.
std::vector<std::function<void()>> PackSounds(const std::filesystem::path& sounds,
                                              const std::string& synthesizerKey, Cache& cache,
                                              Packages& packages, Faults& faults);

}  // namespace packer
