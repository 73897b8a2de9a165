#pragma once
#include <string>

namespace game {

// The text's first letters as people count them: one with its accents, or one emoji, is one. All of it when
// it has no more.
std::string FirstLetters(const std::string& text, int count);

}  // namespace game
