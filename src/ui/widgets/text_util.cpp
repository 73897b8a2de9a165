#include "ui/widgets/text_util.h"

#include "engine/base/text_values.h"

namespace game {

engine::TextStyle TextUtil::GetGenerationSettings(engine::FontStyle font, float fontSize) {
    engine::TextStyle style;
    style.font = font;
    style.size = fontSize;
    style.alignment = engine::TextAlignment::MiddleLeft;
    style.isRich = false;
    return style;
}

float TextUtil::GetPreferredWidth(const std::string& str, engine::FontStyle font, float fontSize) {
    return engine::TextLayout::GetPreferredWidth(str, GetGenerationSettings(font, fontSize));
}

float TextUtil::GetPreferredHeight(const std::string& str, engine::FontStyle font, float fontSize,
                                   float width) {
    const engine::TextStyle style = GetGenerationSettings(font, fontSize);
    float height = 0;
    for (const std::string_view line : engine::Split(str, '\n'))
        if (!line.empty()) height += engine::TextLayout::GetPreferredHeight(std::string(line), style, width);
    return height;
}

}  // namespace game
