#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/draw/sprite.h"
#include "engine/ui/text.h"

namespace engine {

class Image;
struct FieldContext;

// A text in which certain names are shown as small pictures: "name3_currency_icon 250" shows the picture of
// currency 3 and the amount. The pictures are children of the node, so they can be faded like any image.
class IconText : public Text {
  public:
    using Icons = std::vector<std::pair<std::string, SpriteRef>>;

    void SetIcons(Icons icons);
    void AddIcons(Icons icons);
    bool HasIcons() const { return !m_icons.empty(); }
    const Icons& GetIcons() const { return m_icons; }
    // Size of the pictures, in heights of a letter, and where they sit, in units.
    void SetIconScale(float scale);
    void SetIconOffset(Vec2 offset);

    void OnLayout() override;

  private:
    Icons m_icons;
    float m_scale = 1;
    Vec2 m_offset;
    std::vector<Ref<Image>> m_images;
};

// In a template: "getIcon=arrow_up spendIcon=arrow_down".
bool ReadField(std::string_view text, const FieldContext& context, IconText::Icons& value);

}  // namespace engine
