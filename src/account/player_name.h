#pragma once
#include <string>

#include "app/letters.h"

namespace game {

// The player's own name, as others read it.
class PlayerName {
  public:
    static constexpr int LONGEST = 8;  // in letters as people count them

    static bool IsShortEnough(const std::string& name) { return FirstLetters(name, LONGEST) == name; }
    // Of whoever hasn't chosen one.
    static std::string GetDefault();
    // Takes another one, unless it is empty or too long.
    static bool Rename(const std::string& name);
};

}  // namespace game
