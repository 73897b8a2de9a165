#pragma once
#include <string>

#include "app/language_info.h"

namespace game {

// Cultures say how people of one language and country write dates; they are named like "en-US".
namespace CultureUtil {

// The device's own culture for a language that the game has no texts in.
std::string GetCultureInfoByLanguage(LanguageInfo languageInfo);
std::string GetDeviceCulture();
// How dates are written in the language that the game speaks. Where English stands in for the phone's own
// language, dates stay as its people know them.
std::string GetShownCulture();
// The language that the device is set to, if the game knows it, else English.
LanguageInfo GetDeviceLanguage();

}  // namespace CultureUtil

namespace Util {

// The culture of a language's code: "zh-HK" for "zh-Hant". "en-US" for anything else than those codes.
std::string GetSpecificCultureName(std::string_view neutralName);

}  // namespace Util
}  // namespace game
