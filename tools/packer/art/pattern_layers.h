#pragma once

namespace packer {

struct Layer;

// Areas and patterns. Each takes a colour and `alpha`; all but fill, fade and glow keep to what is painted
// already.
void PaintFill(Layer& layer);  // the whole box, from the colour's light to its shade
void PaintFade(
    Layer& layer);  // strong at one end, nothing at the other; side=0 above, 1 below, 2 left, 3 right
void PaintGlow(Layer& layer);      // light that fades from the middle outwards
void PaintRays(Layer& layer);      // beams from the middle; count
void PaintDots(Layer& layer);      // rows of round dots; step
void PaintStripes(Layer& layer);   // slanting; step
void PaintDiamonds(Layer& layer);  // a quilt; step
void PaintBricks(Layer& layer);    // joints between stones; step is a stone's height

}  // namespace packer
