#pragma once
#include <string>

#include "engine/base/geometry.h"
#include "ui/base_view.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

// A text that doesn't hold any more, with a line through it: an old price.
class StrikeThroughText : public BaseView {
  public:
    engine::Color StrikeLineColor{0, 0, 0, 128};
    float StrikeLineHeight = 10;

    // Both from its first activation on.
    std::string text() const;
    void SetText(const std::string& text);
    float fontSize() const;
    void SetFontSize(float size);

    void OnActivate() override;

  private:
    void Init();
    void UpdateContents();

    engine::Ref<engine::Text> m_text;
    engine::Ref<engine::Image> m_line;
};

}  // namespace game
