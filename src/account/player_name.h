#pragma once
#include <string>

#include "app/letters.h"

namespace game {

// The player's own name, as others read it.
class PlayerName {
  public:
    static constexpr int LONGEST = 8;  // in letters as people count them
    static constexpr int LONGEST_OF_OTHERS = 16;

    static bool IsShortEnough(const std::string& name) { return FirstLetters(name, LONGEST) == name; }
    // Another player's, as the server tells it.
    static std::string OfOther(const std::string& name) { return ReadName(name, LONGEST_OF_OTHERS); }
    // Of whoever hasn't chosen one.
    static std::string GetDefault();
    // Takes another one, unless it is empty or too long.
    static bool Rename(const std::string& name);
};

}  // namespace game
