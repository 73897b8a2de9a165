#pragma once
#include "engine/scene/component.h"
#include "engine/scene/tween.h"

namespace engine {

// Fades everything on and below its node, and may keep fingers away from it.
class CanvasGroup : public Component {
  public:
    float GetAlpha() const { return m_alpha; }
    void SetAlpha(float alpha);
    // Buttons below take no presses, but still stop them.
    void SetInteractable(bool isInteractable) { m_isInteractable = isInteractable; }
    bool IsInteractable() const { return m_isInteractable; }
    // When cleared, fingers reach through to what lies behind.
    void SetBlocksTouches(bool blocks) { m_blocksTouches = blocks; }
    bool BlocksTouches() const { return m_blocksTouches; }

    static bool IsInteractable(const Node& node);
    // What the groups above a node leave of its strength.
    static float GetAlphaAbove(const Node& node);

    void OnDraw(DrawContext& context) override;
    void OnDrawEnd(DrawContext& context) override;

  private:
    float m_alpha = 1;
    float m_outerAlpha = 1;
    bool m_isInteractable = true;
    bool m_blocksTouches = true;
};

Tween TweenAlpha(CanvasGroup& group, float to, float seconds);

// Shows of what lies below its node only what is inside of its rectangle.
class Mask : public Component {
  public:
    void OnDraw(DrawContext& context) override;
    void OnDrawEnd(DrawContext& context) override;
};

}  // namespace engine
