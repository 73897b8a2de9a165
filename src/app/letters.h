#pragma once
#include <string>

namespace game {

// The text's first letters as people count them: one with its accents, or one emoji, is one. All of it when
// it has no more.
std::string FirstLetters(const std::string& text, int count);
// A name that somebody else has written, fit for one line: without line breaks and the like, no longer than
// that, and with no marks piled upon its letters.
std::string ReadName(const std::string& text, int longest);

}  // namespace game
