#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace game {

// Each * in `wanted` stands for anything.
bool Matches(const std::string& words, std::string_view wanted);

// Tours say in English what they want to see. What that may read like in the player's language: the words
// themselves, and the translations of all texts that say so.
std::vector<std::string> TranslateWanted(const std::string& wanted);

// Whether a text is written in letters that only another language has: somebody forgot it when the player
// chose his own. Finds what was Japanese or Korean before.
bool IsLeftFromAnotherLanguage(const std::string& words);

// Whether words with wide letters are put together by Latin signs, or with a blank behind a wide sign: then
// code has joined what a text should.
bool IsJoinedAsInEnglish(const std::string& words);

}  // namespace game
