#pragma once
#include <string>

#include "engine/draw/text_layout.h"

namespace game {

// Measures texts that aren't on a page yet, so that views can size their boxes first. Markup counts as
// letters.
class TextUtil {
  public:
    static engine::TextStyle GetGenerationSettings(engine::FontStyle font, float fontSize);
    // On one line.
    static float GetPreferredWidth(const std::string& str, engine::FontStyle font, float fontSize);
    // The sum of its lines; empty ones don't count. With a width, long lines wrap.
    static float GetPreferredHeight(const std::string& str, engine::FontStyle font, float fontSize,
                                    float width = 0);
};

}  // namespace game
