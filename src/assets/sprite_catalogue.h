#pragma once
#include <cstdint>
#include <string>

namespace game {

enum class ViewItemType : int32_t;

// Which sprite stands for which purpose: the fixed list of the buttons, frames, backgrounds and marks that
// are asked for by what they are and not by name.
class SpriteCatalogue {
  public:
    struct Place {
        std::string bundle;  // a built-in one, by its file name
        std::string sheet;
        std::string sprite;
    };
    // Nothing for a type that has no sprite of its own.
    static const Place* Find(ViewItemType type);
};

}  // namespace game
