#pragma once
#include "engine/base/geometry.h"
#include "engine/scene/component.h"
#include "engine/scene/tween.h"

namespace engine {

// Everything that is seen: a colour, a place, and whether a finger touches it.
class Graphic : public Component {
  public:
    Color GetColor() const { return m_color; }
    void SetColor(Color color);
    void SetAlpha(float alpha) { SetColor(m_color.WithAlpha(alpha)); }
    float GetAlpha() const { return float(m_color.a) / 255; }

    // Whether touches end here; otherwise they go on to what lies behind.
    bool IsTouchTarget() const { return m_isTouchTarget; }
    void SetTouchTarget(bool isTouchTarget) { m_isTouchTarget = isTouchTarget; }
    // For a point inside of its rectangle, in the node's own space.
    virtual bool IsTouchedAt(Vec2) const { return true; }

  protected:
    void MarkChanged() const;
    Transform2 GetScreenTransform(const DrawContext& context) const;
    Color GetColor(const DrawContext& context) const;  // with what its parents leave of its alpha
    // The pixels for each unit that its texture is made with. While the node grows or shrinks, one texture is
    // stretched; when it rests, another one is made for its true size.
    float ChooseTextureScale(const DrawContext& context, const Transform2& toScreen);

    Color m_color;
    bool m_isTouchTarget = true;

  private:
    float m_drawnScale = 0;  // when it was last drawn
};

// Fades a graphic to another colour.
Tween TweenColor(Graphic& graphic, Color to, float seconds);
Tween TweenAlpha(Graphic& graphic, float to, float seconds);

}  // namespace engine
