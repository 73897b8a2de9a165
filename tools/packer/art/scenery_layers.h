#pragma once

namespace packer {

struct Layer;

// Landscape. All take a colour; `seed` gives another one of the same kind.
void PaintHills(
    Layer& layer);  // a ridge with the land below it; rough (height of its waves), trees (how many)
void PaintClouds(Layer& layer);  // count, size
void PaintStars(Layer& layer);   // count
void PaintWaves(Layer& layer);   // light on water; step
void PaintGrass(Layer& layer);   // tufts on a meadow; count
void PaintPath(Layer& layer);    // winds from the top to the bottom; width, sway, bends

}  // namespace packer
