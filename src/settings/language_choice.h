#pragma once
#include "app/language_info.h"

namespace game {

// The language in which the game speaks, on this phone and for this player.
class LanguageChoice {
  public:
    // Changes it at once; texts that are shown already follow.
    static void ChangeLanguageTo(LanguageInfo language);
};

}  // namespace game
