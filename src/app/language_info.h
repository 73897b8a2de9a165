/*
 * Lists the languages as compile-time constants and finds one by its code. A further language
 * needs a declaration in the struct, a definition below it and a place in All, whose size stands
 * in both its declaration and its definition.
 */
#pragma once
#include <array>
#include <string_view>

namespace game {

// A language: its name, which is also the folder of its texts, and the code that is stored and sent.
struct LanguageInfo {
    std::string_view Name;
    std::string_view Abbreviation;

    // The name alone decides, so names must differ between languages.
    friend constexpr bool operator==(LanguageInfo a, LanguageInfo b) { return a.Name == b.Name; }

    // Only declared here, since the struct is still incomplete; the constexpr definitions follow
    // after its end.
    static const LanguageInfo English, Chinese_Hans, Chinese_Hant, French, German, Italian, Portuguese,
        Russian, Spanish, Japanese, Korean;
    static const std::array<LanguageInfo, 11> All;

    // English for a code that no language has.
    static LanguageInfo GetLanguageInfoByAbbreviation(std::string_view abb);
};

inline constexpr LanguageInfo LanguageInfo::English{"English", "en"};
inline constexpr LanguageInfo LanguageInfo::Chinese_Hans{"Chinese_Hans", "zh-Hans"};
inline constexpr LanguageInfo LanguageInfo::Chinese_Hant{"Chinese_Hant", "zh-Hant"};
inline constexpr LanguageInfo LanguageInfo::French{"French", "fr"};
inline constexpr LanguageInfo LanguageInfo::German{"German", "de"};
inline constexpr LanguageInfo LanguageInfo::Italian{"Italian", "it"};
inline constexpr LanguageInfo LanguageInfo::Portuguese{"Portuguese", "pt"};
inline constexpr LanguageInfo LanguageInfo::Russian{"Russian", "ru"};
inline constexpr LanguageInfo LanguageInfo::Spanish{"Spanish", "es"};
inline constexpr LanguageInfo LanguageInfo::Japanese{"Japanese", "ja"};
inline constexpr LanguageInfo LanguageInfo::Korean{"Korean", "ko"};
// Holds copies, so it has to come after the languages it lists.
inline constexpr std::array<LanguageInfo, 11> LanguageInfo::All{English, Chinese_Hans, Chinese_Hant, French,
                                                                German,  Italian,      Portuguese,   Russian,
                                                                Spanish, Japanese,     Korean};

inline LanguageInfo LanguageInfo::GetLanguageInfoByAbbreviation(std::string_view abb) {
    for (const LanguageInfo language : All) {
        // The code must match exactly, including case: "zh-Hans" is found, while "zh-hans" or
        // "fr-CA" ends in English.
        if (language.Abbreviation == abb) return language;
    }
    return English;
}

}  // namespace game
