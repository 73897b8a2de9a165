#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "app/language_info.h"

namespace packer {

class Faults;

// A row of content/texts.
struct Text {
    std::string key;
    std::string text;
    std::string note;  // for whoever translates
    std::vector<size_t> placeholders;
    std::filesystem::path path;
    int line = 0;
};

// One table of texts in the order of its rows.
using Table = std::vector<Text>;
using Tables = std::map<std::string, Table>;  // by the table's name

// Those that players can choose; the game shows English for all others.
inline constexpr game::LanguageInfo TRANSLATIONS[] = {
    game::LanguageInfo::Chinese_Hans, game::LanguageInfo::Chinese_Hant, game::LanguageInfo::Japanese,
    game::LanguageInfo::Korean};

Table ReadTable(const std::filesystem::path& path, Faults& faults);
// Reads the tables of a language's folder. A key stands in one of them only.
Tables ReadLanguage(const std::filesystem::path& folder, Faults& faults);
const Text* Find(const Table& table, const std::string& key);

// The letters of a text, a negative one where it is no UTF-8.
std::vector<int32_t> ReadLetters(const std::string& text);

}  // namespace packer
