#pragma once
#include "engine/draw/picture.h"
#include "engine/draw/sprite.h"

namespace engine {

// A part of a picture, in its pixels, from the left upper corner.
struct PixelArea {
    int x = 0, y = 0, width = 0, height = 0;
};

// Writes a part of a picture into a part of another at a new size, smoothly in both directions. Areas that
// reach beyond their picture are cut.
void Resample(const Pixels& from, PixelArea source, Pixels& to, PixelArea target);

enum class ImageMode { Simple, Sliced, Tiled };

// How a sprite is to look when it is drawn: once made, it is copied to the screen pixel by pixel.
struct SpriteLook {
    ImageMode mode = ImageMode::Simple;
    int width = 0;
    int height = 0;
    float borderScale = 1;  // pixels on the screen for each pixel of the sprite's border, and of a tile
    bool isGrey = false;
    int margin = 0;  // unseen pixels on each side: what is turned keeps smooth edges that way

    friend bool operator==(const SpriteLook&, const SpriteLook&) = default;
};
Pixels MakeSprite(const Sprite& sprite, const SpriteLook& look);

}  // namespace engine
