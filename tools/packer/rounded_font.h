#pragma once
#include <string>

namespace packer {

// Rounds off the corners of a font's letters and leaves their strokes as thick as they are, so that a sober
// typeface suits the game. `radius` is in thousandths of the letters' size, at most half of the thinnest
// stroke. Takes and gives an OpenType file; empty when it can't be read.
std::string RoundCorners(const std::string& font, int radius);

}  // namespace packer
