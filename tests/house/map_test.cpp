#include <filesystem>
#include <unordered_set>

#include "engine/base/text_values.h"
#include "engine/files/whole_file.h"

namespace game {
namespace {

namespace fs = std::filesystem;

constexpr const char* FOLDERS[] = {"src", "tools", "tests", "bench", "proto", "content"};

// The words of a text; characters in `alsoInside` don't part them.
std::vector<std::string> SplitWords(std::string_view text, std::string_view alsoInside = "") {
    std::vector<std::string> words(1);
    for (const char letter : text) {
        const bool isInside =
            std::isalnum(uint8_t(letter)) || letter == '_' || alsoInside.find(letter) != alsoInside.npos;
        if (isInside)
            words.back() += letter;
        else if (!words.back().empty())
            words.emplace_back();
    }
    return words;
}

// What stands between backquotes.
std::vector<std::string_view> GetQuoted(std::string_view document) {
    std::vector<std::string_view> quoted;
    const std::vector<std::string_view> pieces = engine::Split(document, '`');
    for (size_t i = 1; i < pieces.size(); i += 2) quoted.push_back(pieces[i]);
    return quoted;
}

// Such as "HeroModel", which is no word of English.
bool IsName(const std::string& word) {
    const auto isUpper = [](char letter) { return std::isupper(uint8_t(letter)) != 0; };
    const auto isLower = [](char letter) { return std::islower(uint8_t(letter)) != 0; };
    return !word.empty() && isUpper(word.front()) && !word.ends_with('_') &&
           std::any_of(word.begin(), word.end(), isLower) &&
           std::any_of(word.begin() + 1, word.end(), isUpper);
}

bool IsPath(const std::string& word) {
    return std::any_of(std::begin(FOLDERS), std::end(FOLDERS),
                       [&](const std::string& folder) { return word.starts_with(folder + "/"); });
}

// All names in the code, and those of all files.
std::unordered_set<std::string> CollectNames() {
    std::unordered_set<std::string> names;
    for (const char* folder : FOLDERS)
        for (const auto& entry : fs::recursive_directory_iterator(folder)) {
            if (!entry.is_regular_file()) continue;
            names.insert(entry.path().stem());
            const fs::path ending = entry.path().extension();
            if (ending != ".h" && ending != ".cpp" && ending != ".proto") continue;
            for (std::string& word : SplitWords(*engine::ReadFile(entry.path())))
                if (IsName(word)) names.insert(std::move(word));
        }
    return names;
}

// A newcomer believes the map.
TEST(MapTest, NamesOnlyWhatThereIs) {
    const std::unordered_set<std::string> names = CollectNames();
    for (const char* file : {"ARCHITECTURE.md", "README.md"}) {
        const std::string document = *engine::ReadFile(file);
        ASSERT_GT(GetQuoted(document).size(), 5u);
        for (const std::string_view quoted : GetQuoted(document)) {
            for (const std::string& word : SplitWords(quoted))
                if (IsName(word)) EXPECT_TRUE(names.contains(word)) << file << " names " << word;
            for (const std::string& word : SplitWords(quoted, "/.-"))
                if (IsPath(word)) EXPECT_TRUE(fs::exists(word)) << file << " names " << word;
        }
    }
}

}  // namespace
}  // namespace game
