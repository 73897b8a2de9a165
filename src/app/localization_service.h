#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "app/language_info.h"
#include "engine/base/event.h"

namespace game {

// The texts of the game in the player's language, looked up by key: LocalizationService::Instance().Get(
// "rpg.common.OK"). The language is that of the phone, until the player chooses another; it is remembered
// from one start to the next. A key without a text is shown as it is. Fill placeholders with
// StringCustomFormat.
class LocalizationService {
  public:
    using Texts = std::map<std::string, std::string, std::less<>>;  // by key
    using Files = std::vector<std::pair<std::string, Texts>>;       // by name, without their ending

    static LocalizationService& Instance();

    // Told after each change of the language, when the new texts are there.
    static inline engine::Event<LocalizationService&> OnLanguageChanged;

    LocalizationService();
    LocalizationService(const LocalizationService&) = delete;

    // The language whose texts are shown: English stands in for those that have no texts of their own.
    LanguageInfo Language() const;
    void SetLanguage(LanguageInfo value);
    const std::vector<LanguageInfo>& Languages() const { return m_languages; }
    LanguageInfo DefaultLanguage() const { return m_defaultLanguage; }
    bool HasLanguage(LanguageInfo language) const;

    std::string Get(std::string_view key) const { return Get(key, key); }
    std::string Get(std::string_view key, std::string_view fallback) const;
    // One of the language's files, named without its ending; nothing when there is none.
    const Texts* GetFile(std::string_view groupId) const;
    std::string GetFromFile(std::string_view groupId, std::string_view key,
                            std::string_view fallback = {}) const;

    // Reads the texts of the current language anew.
    void ReadFiles();
    static Files ReadTexts(LanguageInfo language);

  private:
    void ReadSettings();
    void LoadLanguage();
    void SaveToPrefs() const;

    std::vector<LanguageInfo> m_languages;
    LanguageInfo m_defaultLanguage;
    LanguageInfo m_language;
    Files m_files;
    std::unordered_map<std::string_view, const std::string*>
        m_strings;  // those of m_files, the first of each key
};

}  // namespace game
