#include "ui/widgets/text_util.h"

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
    for (size_t start = 0; start < str.size();) {
        const size_t end = std::min(str.find('\n', start), str.size());
        if (end > start)
            height += engine::TextLayout::GetPreferredHeight(str.substr(start, end - start), style, width);
        start = end + 1;
    }
    return height;
}

}  // namespace game
