#pragma once
#include <cstdint>
#include <string>

#include "engine/scene/component.h"

namespace game {

class LocalizationService;

// Gives the text beside it, or that of its child "Text", the words of a key, in the player's language and again at
// each change of it:
//   <Text text="OK"/> <LocalizedText file="app" key="rpg.common.OK"/>
// Without a text for the key, the template's own stays.
class LocalizedText : public engine::Component {
  public:
    std::string File;
    std::string Key;

    void OnCreate() override;

  private:
    void OnLocalization(LocalizationService& localization);
};

enum class GameFontStyle : int32_t {
    Default = 0,
    EnglishFont_Bold = 1,
    EnglishFont_ExtraBold = 2,
    ChineseFont = 3
};

// Gives the text beside it the game's font and lets it shrink to fit its rectangle, down to size 18.
class LocalizedTextFont : public engine::Component {
  public:
    bool IsDigitText = false;               // always in the heaviest font
    bool IsNoNeedsOverrideBestFit = false;  // leaves the fitting as it is
    GameFontStyle fontStyle = GameFontStyle::EnglishFont_ExtraBold;

    void OnCreate() override;
    void OnStart() override;

  private:
    void OnLocalization(LocalizationService&) { UpdateFont(); }
    void UpdateFont();

    float m_normalSize = 0;  // as designed; known from the start on
};

}  // namespace game
