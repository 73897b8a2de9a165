#include "tours/translated_words.h"

#include <fnmatch.h>
#include <unicode/uscript.h>
#include <unicode/utf8.h>

#include <regex>

#include "app/localization_service.h"
#include "app/texts.h"

namespace game {
namespace {

// The text with `written` in place of everything from `begin` to the next `end`.
std::string Replace(std::string_view text, char begin, char end, std::string_view written) {
    std::string replaced;
    for (size_t from = 0; from < text.size();) {
        const size_t at = text.find(begin, from), last = at == text.npos ? at : text.find(end, at);
        replaced += text.substr(from, last == text.npos ? last : at - from);
        if (last == text.npos) break;
        replaced += written;
        from = last + 1;
    }
    return replaced;
}

std::string WithoutTags(std::string_view text) { return Replace(text, '<', '>', ""); }

// As a reader sees it, with a * where something is filled in.
std::string GetPattern(std::string_view text) {
    std::string pattern = Replace(WithoutTags(text), '{', '}', "*");
    std::ranges::replace(pattern, '\n', ' ');
    return pattern;
}

}  // namespace

bool Matches(const std::string& words, std::string_view wanted) {
    return fnmatch(std::string(wanted).c_str(), words.c_str(), 0) == 0;
}

bool IsLeftFromAnotherLanguage(const std::string& words) {
    const LanguageInfo language = LocalizationService::Instance().Language();
    const auto isForeign = [language](UChar32 letter) {
        UErrorCode status = U_ZERO_ERROR;
        const UScriptCode script = uscript_getScript(letter, &status);
        return (script == USCRIPT_HANGUL && language != LanguageInfo::Korean) ||
               ((script == USCRIPT_HIRAGANA || script == USCRIPT_KATAKANA) &&
                language != LanguageInfo::Japanese);
    };
    for (int32_t at = 0; at < int32_t(words.size());) {
        UChar32 letter = 0;
        U8_NEXT(words.data(), at, int32_t(words.size()), letter);
        // The list of languages says each in its own letters.
        if (isForeign(letter)) return words != GetText("language.ko");
    }
    return false;
}

bool IsJoinedAsInEnglish(const std::string& words) {
    // Korean has Latin signs and blanks of its own.
    static const std::regex JOINT("(：|，|、|。|！|？|（|）) |(：|，|、|。|！|？|）)[:,]|WIDE ?[(:,]");
    if (std::ranges::all_of(words, [](char c) { return c >= 0; })) return false;  // no wide letters
    const std::string seen = WithoutTags(words);
    std::string marked;
    for (int32_t at = 0, next = 0; at < int32_t(seen.size()); at = next) {
        UChar32 letter = 0;
        U8_NEXT(seen.data(), next, int32_t(seen.size()), letter);
        UErrorCode status = U_ZERO_ERROR;
        const UScriptCode script = uscript_getScript(letter, &status);
        const bool isWide = script == USCRIPT_HAN || script == USCRIPT_HIRAGANA || script == USCRIPT_KATAKANA;
        marked += isWide ? "WIDE" : seen.substr(size_t(at), size_t(next - at));
    }
    return std::regex_search(marked, JOINT);
}

std::vector<std::string> TranslateWanted(const std::string& wanted) {
    std::vector<std::string> translated{wanted};
    const LocalizationService& service = LocalizationService::Instance();
    if (service.Language() == LanguageInfo::English) return translated;
    for (const auto& [file, texts] : LocalizationService::ReadTexts(LanguageInfo::English))
        for (const auto& [key, text] : texts) {
            const std::string english = GetPattern(text);
            if (english.find_first_not_of("* ") == std::string::npos) continue;  // fits everything
            if (Matches(english, wanted) || Matches(wanted, english))
                translated.push_back(GetPattern(service.GetFromFile(file, key)));
        }
    return translated;
}

}  // namespace game
