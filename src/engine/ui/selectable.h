#pragma once
#include "engine/draw/sprite.h"
#include "engine/ui/graphic.h"

namespace engine {

class Image;

// Something that can be pressed and shows it: the base of buttons, sliders and fields.
class Selectable : public Component {
  public:
    bool IsInteractable() const;  // its own mark, and that of every group above
    void SetInteractable(bool isInteractable);

    // What shows the state; the image on the same node when none is named.
    void SetTarget(Ref<Image> target) { m_target = target; }
    Image* GetTarget() const;
    // The target is tinted while pressed and while it can't be pressed.
    void SetTinted(bool isTinted) { m_isTinted = isTinted; }
    void SetPressedSprite(SpriteRef sprite) { m_pressedSprite = std::move(sprite); }
    void SetDisabledSprite(SpriteRef sprite) { m_disabledSprite = std::move(sprite); }

    void OnActivate() override;
    void OnDeactivate() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

  protected:
    enum class State { Normal, Pressed, Disabled };

    bool IsPressed() const { return m_isPressed; }
    // It is about to look different, at once or in a moment.
    virtual void OnStateChanged(State state, bool atOnce) { (void)state, (void)atOnce; }

  private:
    void ShowState(bool atOnce);

    Ref<Image> m_target;
    SpriteRef m_normalSprite;
    SpriteRef m_pressedSprite;
    SpriteRef m_disabledSprite;
    State m_shown = State::Normal;
    TweenHandle m_fade;
    bool m_isInteractable = true;
    bool m_isPressed = false;
    bool m_isTinted = true;
};

}  // namespace engine
