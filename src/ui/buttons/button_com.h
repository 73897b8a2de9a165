#pragma once
#include <vector>

#include "engine/scene/tween.h"
#include "engine/ui/button.h"

namespace engine {
class Graphic;
}

namespace game {

// The button of the game: it clicks with a sound, may darken several pictures while it is pressed, and tells
// of each press and release.
class ButtonCom : public engine::Button {
  public:
    using PointEvents = engine::Event<engine::PointerEvent&>;

    // Also told while the button can't be pressed.
    PointEvents& onPointDown() { return m_onPointDown; }
    PointEvents& onPointUp() { return m_onPointUp; }

    // Darkened while pressed, in place of the button's own picture.
    void SetTargetGraphics(std::vector<engine::Ref<engine::Graphic>> graphics) {
        m_targetGraphics = std::move(graphics);
    }

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;

  private:
    void TintTargets(engine::Color color);

    std::vector<engine::Ref<engine::Graphic>> m_targetGraphics;
    PointEvents m_onPointDown;
    PointEvents m_onPointUp;
};

// A tab's button. A page that opens on a tab chooses it without a sound.
class ButtonComTab : public ButtonCom {
  public:
    void OnPointerClickWithoutSounds() { GetOnClick().Invoke(); }
};

// Shrinks while it is pressed and springs back when it is let go or left. Each tap that ends on it is one
// click, told when the button has come to rest or is pressed again.
class ButtonComAnimation : public ButtonCom {
  public:
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnPointerExit(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnDeactivate() override;

  private:
    engine::Routine Press();
    engine::Routine Release();
    engine::Routine QuickRelease();
    void SpringBack();
    void TellClick();

    engine::RoutineHandle m_press;
    engine::RoutineHandle m_release;
    engine::TweenHandle m_scale;
    double m_timePressed = 0;
    bool m_isHeld = false;
    bool m_isClicked = false;  // and nobody has been told yet
};

}  // namespace game
