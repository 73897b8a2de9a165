#pragma once
#include <map>
#include <string>
#include <string_view>

#include "engine/base/result.h"
#include "packer/art/canvas.h"

namespace packer {

class CsvFile;
class Faults;

// One colour as all things in the game wear it: where light falls on it, by itself, in the shade, and as the
// line drawn around it.
struct Tone {
    Paint light;
    Paint base;
    Paint shade;
    Paint line;
};

// "#rrggbb" or "#rrggbbaa".
engine::Result<Paint> ParsePaint(std::string_view text);

// The game's colours by name.
class Palette {
  public:
    static Palette Read(const CsvFile& file, Faults& faults);
    engine::Result<Tone> Find(std::string_view name) const;

  private:
    std::map<std::string, Tone, std::less<>> m_tones;
};

}  // namespace packer
