#include "tours/translated_words.h"

#include <fnmatch.h>

#include <regex>

#include "app/localization_service.h"

namespace game {
namespace {

// As a reader sees it, with a * where something is filled in.
std::string GetPattern(const std::string& text) {
    static const std::regex TAG("<[^>]*>"), PLACEHOLDER(R"(\{[^}]*\})"), LINE_END("\n");
    return std::regex_replace(std::regex_replace(std::regex_replace(text, TAG, ""), PLACEHOLDER, "*"),
                              LINE_END, " ");
}

}  // namespace

bool Matches(const std::string& words, std::string_view wanted) {
    return fnmatch(std::string(wanted).c_str(), words.c_str(), 0) == 0;
}

std::vector<std::string> TranslateWanted(const std::string& wanted) {
    std::vector<std::string> translated{wanted};
    const LocalizationService& service = LocalizationService::Instance();
    if (service.Language() == LanguageInfo::English) return translated;
    for (const auto& [file, texts] : LocalizationService::ReadTexts(LanguageInfo::English))
        for (const auto& [key, text] : texts) {
            const std::string english = GetPattern(text);
            if (Matches(english, wanted) || Matches(wanted, english))
                translated.push_back(GetPattern(service.GetFromFile(file, key)));
        }
    return translated;
}

}  // namespace game
