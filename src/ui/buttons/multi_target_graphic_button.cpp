/*
 * Hears of state changes from ButtonCom and brings each listed graphic to the colour of the new
 * state, at once or with a short fade.
 */
#include "engine/scene/component_type.h"
#include "engine/ui/graphic.h"
#include "ui/buttons/button_com.h"

namespace game {

// A button that is made of several pictures and texts: all of them change their colour with its state.
class MultiTargetGraphicButton : public ButtonCom {
  public:
    // A graphic may be destroyed before the button; its empty reference is skipped.
    std::vector<engine::Ref<engine::Graphic>> m_TargetGraphics;
    engine::Color normal, pressed{200, 200, 200, 255}, disabled{200, 200, 200, 128};

  protected:
    void OnStateChanged(State state, bool atOnce) override {
        // Whatever is neither pressed nor disabled gets the normal colour.
        const engine::Color color = state == State::Pressed    ? pressed
                                    : state == State::Disabled ? disabled
                                                               : normal;
        for (const engine::Ref<engine::Graphic>& graphic : m_TargetGraphics) {
            if (graphic && atOnce) graphic->SetColor(color);
            // The fade runs in real time, so it doesn't depend on the speed of game time.
            if (graphic && !atOnce) engine::TweenColor(*graphic, color, FADE_SECONDS).InRealTime().Play();
        }
    }

  private:
    static constexpr float FADE_SECONDS = 0.1f;
};

// The colours are fields too, so a template can replace the defaults above.
static const engine::RegisterComponent s_multiTargetGraphicButton =
    engine::ComponentFields<MultiTargetGraphicButton, engine::Selectable>("MultiTargetGraphicButton")
        .Field("targetGraphics", &MultiTargetGraphicButton::m_TargetGraphics)
        .Field("normal", &MultiTargetGraphicButton::normal)
        .Field("pressed", &MultiTargetGraphicButton::pressed)
        .Field("disabled", &MultiTargetGraphicButton::disabled);

}  // namespace game
