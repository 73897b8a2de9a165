#pragma once
#include <SDL_surface.h>

#include <memory>

namespace engine {

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
// Pixels that SDL has made, freed with their owner.
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

}  // namespace engine
