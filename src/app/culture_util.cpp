/*
 * Finds the culture by which dates are written, from the game's language and the device's. The
 * device's setting is matched by name to a known language, whose abbreviation is then looked up in
 * a fixed table. Both steps have a default, English and "en-US", so callers get a usable culture
 * even for a setting that nothing matches.
 */
#include "app/culture_util.h"

#include <algorithm>

#include "app/localization_service.h"
#include "engine/base/device.h"

namespace game {
namespace {

constexpr LanguageInfo WITH_TEXTS[] = {LanguageInfo::English, LanguageInfo::Chinese_Hans,
                                       LanguageInfo::Chinese_Hant, LanguageInfo::Japanese,
                                       LanguageInfo::Korean};

bool HasTexts(LanguageInfo language) {
    return std::ranges::count(WITH_TEXTS, language.Abbreviation, &LanguageInfo::Abbreviation) > 0;
}

}  // namespace

std::string Util::GetSpecificCultureName(std::string_view neutralName) {
    static constexpr std::pair<std::string_view, const char*> CULTURES[] = {
        {"zh-Hant", "zh-HK"}, {"zh-Hans", "zh-CN"}, {"en", "en-US"}, {"ko", "ko-KR"},
        {"es", "es-ES"},      {"it", "it-IT"},      {"ru", "ru-RU"}, {"fr", "fr-FR"},
        {"de", "de-DE"},      {"pt", "pt-PT"},      {"ja", "ja-JP"}};
    for (const auto& [name, culture] : CULTURES) {
        if (name == neutralName) return culture;
    }
    return "en-US";
}

LanguageInfo CultureUtil::GetDeviceLanguage() {
    const std::string& name = engine::Device::Current().facts.systemLanguage;
    // The bare name doesn't tell the script, so it is settled here, before the search by exact
    // name.
    if (name == "Chinese") return LanguageInfo::Chinese_Hans;
    for (const LanguageInfo language : LanguageInfo::All) {
        if (language.Name == name) return language;
    }
    return LanguageInfo::English;
}

std::string CultureUtil::GetDeviceCulture() {
    return Util::GetSpecificCultureName(GetDeviceLanguage().Abbreviation);
}

std::string CultureUtil::GetCultureInfoByLanguage(LanguageInfo languageInfo) {
    return HasTexts(languageInfo) ? Util::GetSpecificCultureName(languageInfo.Abbreviation)
                                  : GetDeviceCulture();
}

std::string CultureUtil::GetShownCulture() {
    const LanguageInfo spoken = LocalizationService::Instance().Language(), ofPhone = GetDeviceLanguage();
    // On a phone whose language has the code "de", a game that speaks English gives "de-DE": the
    // phone's language is passed on, has no texts and so leads to the device's culture. With a
    // Japanese phone, English was a choice, and the result is "en-US".
    const bool standsIn = spoken == LanguageInfo::English && !HasTexts(ofPhone);
    return GetCultureInfoByLanguage(standsIn ? ofPhone : spoken);
}

}  // namespace game
