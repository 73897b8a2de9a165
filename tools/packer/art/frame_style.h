#pragma once
#include <map>
#include <string>
#include <string_view>

#include "packer/art/palette.h"
#include "packer/art/shape.h"

namespace packer {

// How one kind of frame is made, such as a button or a panel: its outline and where light falls on it. All
// lengths are pixels. The light always comes from above.
struct FrameStyle {
    Shape::Kind shape = Shape::Kind::Rounded;
    float radius = 0;  // of the corners
    float line = 0;    // width of the line around it
    float lip = 0;     // how much of its lower side shows, as of a key that can be pressed
    float rim = 0;     // width of the lit upper and shaded lower edge
    float gloss = 0;   // strength of the sheen on the upper half, up to 1
    float shadow = 0;  // how far it throws its shadow downwards
    float open = 0;    // width of the band, when what lies behind the frame shows through it
    float sunken = 0;  // depth of the shade within, for things that lie lower than their surroundings
};

class FrameStyles {
  public:
    static FrameStyles Read(const CsvFile& file, Faults& faults);
    const FrameStyle* Find(std::string_view name) const;

  private:
    std::map<std::string, FrameStyle, std::less<>> m_styles;
};

// Paints the frame into the box and returns the box of its face, where its content goes.
Box PaintFrame(Canvas& canvas, const FrameStyle& style, const Tone& tone, Box box);

}  // namespace packer
