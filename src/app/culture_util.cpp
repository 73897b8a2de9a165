#include "app/culture_util.h"

#include "engine/base/device.h"

namespace game {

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
    for (const LanguageInfo offered :
         {LanguageInfo::English, LanguageInfo::Chinese_Hans, LanguageInfo::Chinese_Hant,
          LanguageInfo::Japanese, LanguageInfo::Korean}) {
        if (offered.Abbreviation == languageInfo.Abbreviation) {
            return Util::GetSpecificCultureName(languageInfo.Abbreviation);
        }
    }
    return GetDeviceCulture();
}

}  // namespace game
