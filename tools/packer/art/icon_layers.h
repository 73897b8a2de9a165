#pragma once

namespace packer {

struct Layer;

// Icons, each with a line around it and a soft shadow, lit from above like everything else. Settings: size,
// turn (degrees clockwise), line (width), alpha.
void PaintGlyph(Layer& layer);    // glyph NAME COLOUR
void PaintEmoji(Layer& layer);    // emoji NAME [COLOUR]: with a colour, it's dyed
void PaintCountry(Layer& layer);  // country CODE: its flag, round, in a white ring
void PaintText(Layer& layer);     // text LETTERS COLOUR: size is the height of capitals, _ stands for a blank

}  // namespace packer
