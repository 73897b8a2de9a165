#pragma once
#include <string>

#include "engine/draw/resample.h"
#include "engine/draw/sprite.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/routine.h"
#include "ui/base_component.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

// A bar that fills from the left, built from two sprites on an empty rectangle. The filler may reach beyond
// the bar.
class ProgressBar : public BaseComponent {
  public:
    virtual void Init(float width, float height, engine::SpriteRef bg, engine::SpriteRef filler,
                      engine::ImageMode bgType, engine::ImageMode fillerType, int filterOffsetX,
                      int filterOffsetY);
    bool IsInited() const { return bool(m_bg); }

    // Shows it a frame later, when the bar has its size. 1 is full; more than that draws past the bar.
    void UpdateContents(float progress);

    // Where the filler ends, in the world: something can walk along with it.
    float fillerHeadPositionX() const;
    engine::Image* bg() const { return m_bg.Get(); }
    engine::Image* filler() const { return m_filler.Get(); }

    void OnDeactivate() override { StopRoutines(); }

  private:
    engine::Image* AddPart(const char* name, engine::SpriteRef sprite, engine::ImageMode mode);
    engine::Routine ShowNextFrame(float progress);

    engine::Ref<engine::Image> m_bg, m_filler;
    int m_filterOffsetX = 0;
};

// With a text across it.
class TextProgressBar : public ProgressBar {
  public:
    void Init(float width, float height, engine::SpriteRef bg, engine::SpriteRef filler,
              engine::ImageMode bgType, engine::ImageMode fillerType, int filterOffsetX,
              int filterOffsetY) override;
    using ProgressBar::UpdateContents;
    void UpdateContents(float progress, const std::string& text);
    engine::Text* ProgressText() const { return m_progressText.Get(); }

    // Set in the template.
    void SetFontColor(engine::Color color) { m_fontColor = color; }
    void SetAnchor(engine::TextAlignment anchor) { m_anchor = anchor; }
    void SetFontSize(int size) { m_fontSize = size; }

  private:
    engine::Ref<engine::Text> m_progressText;
    engine::Color m_fontColor{255, 255, 255, 255};
    engine::TextAlignment m_anchor = engine::TextAlignment::MiddleCenter;
    int m_fontSize = 24;
};

}  // namespace game
