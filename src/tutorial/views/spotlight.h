#pragma once
#include "engine/ui/graphic.h"

namespace game {

// Darkness with a window in it, whose edge is soft. Fingers reach what lies in the middle of the window, and
// nothing else.
class Spotlight : public engine::Graphic {
  public:
    // In the node's own space: what is lit, and what of it can be touched.
    void SetWindow(const engine::Rect& light, const engine::Rect& touchable);

    bool IsTouchedAt(engine::Vec2 point) const override { return !m_touchable.Contains(point); }
    void OnDraw(engine::DrawContext& context) override;

  private:
    engine::Rect m_light, m_touchable;
};

}  // namespace game
