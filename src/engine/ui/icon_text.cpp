#include "engine/ui/icon_text.h"

#include "engine/base/text_values.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"

namespace engine {

void IconText::SetIcons(Icons icons) {
    m_icons = std::move(icons);
    TextIcons known{.scale = m_scale};
    for (const auto& [name, sprite] : m_icons) known.names.push_back(name);
    Change(&TextStyle::icons, std::move(known));
}

void IconText::AddIcons(Icons icons) {
    icons.insert(icons.begin(), m_icons.begin(), m_icons.end());
    SetIcons(std::move(icons));
}

void IconText::SetIconScale(float scale) {
    m_scale = scale;
    SetIcons(std::move(m_icons));
}

void IconText::SetIconOffset(Vec2 offset) {
    m_offset = offset;
    if (IsActive()) GetNode().MarkLayout();
}

// As many images as the text has pictures; those that it no longer needs wait, switched off.
void IconText::OnLayout() {
    const std::vector<TextLayout::IconPlace> places = GetLayout().GetIconPlaces();
    while (m_images.size() < places.size()) {
        auto* image = GetNode().CreateChild("icon")->Add<Image>();
        image->SetTouchTarget(false);
        image->SetKeepAspect(true);
        m_images.emplace_back(image);
    }
    for (size_t i = 0; i < m_images.size(); ++i) {
        Image* image = m_images[i].Get();
        if (!image) continue;
        Node& node = image->GetNode();
        node.SetActive(i < places.size());
        if (i >= places.size()) continue;
        const Rect& rect = places[i].rect;
        image->SetSprite(m_icons[size_t(places[i].icon)].second);
        node.SetAnchors({0, 1}, {0, 1});
        node.SetPivot({0.5f, 0.5f});
        node.SetSizeDelta(rect.Size());
        node.SetAnchoredPosition(Vec2{rect.x + rect.width / 2, -rect.y - rect.height / 2} + m_offset);
    }
}

bool ReadField(std::string_view text, const FieldContext& context, IconText::Icons& value) {
    for (const std::string_view entry : Split(text, ' ')) {
        if (entry.empty()) continue;
        const size_t equals = entry.find('=');
        SpriteRef sprite;
        if (equals == std::string_view::npos || !ReadField(entry.substr(equals + 1), context, sprite))
            return false;
        value.emplace_back(entry.substr(0, equals), std::move(sprite));
    }
    return true;
}

static const RegisterComponent s_iconText = ComponentFields<IconText, Text>("IconText")
                                                .Field("icons", &IconText::SetIcons)
                                                .Field("iconScale", &IconText::SetIconScale)
                                                .Field("iconOffset", &IconText::SetIconOffset);

}  // namespace engine
