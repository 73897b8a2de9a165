#include "engine/ui/selectable.h"

#include "engine/scene/component_type.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"

namespace engine {
namespace {

constexpr float FADE_SECONDS = 0.1f;
constexpr Color PRESSED_TINT{200, 200, 200, 255};
constexpr Color DISABLED_TINT{200, 200, 200, 128};

Color Multiply(Color a, Color b) {
    return {uint8_t(a.r * b.r / 255), uint8_t(a.g * b.g / 255), uint8_t(a.b * b.b / 255),
            uint8_t(a.a * b.a / 255)};
}

}  // namespace

Image* Selectable::GetTarget() const { return m_target ? m_target.Get() : GetNode().Get<Image>(); }

bool Selectable::IsInteractable() const { return m_isInteractable && CanvasGroup::IsInteractable(GetNode()); }

void Selectable::SetInteractable(bool isInteractable) {
    if (m_isInteractable == isInteractable) return;
    m_isInteractable = isInteractable;
    if (IsActive()) ShowState(false);
}

void Selectable::OnActivate() {
    m_isPressed = false;
    ShowState(true);
}

void Selectable::OnDeactivate() {
    m_isPressed = false;
    ShowState(true);
}

void Selectable::OnPointerDown(PointerEvent&) {
    if (!IsInteractable()) return;
    m_isPressed = true;
    ShowState(false);
}

void Selectable::OnPointerUp(PointerEvent&) {
    m_isPressed = false;
    ShowState(false);
}

// The look that the target had before it was first changed counts as the normal one.
void Selectable::ShowState(bool atOnce) {
    const State state = !m_isInteractable ? State::Disabled : m_isPressed ? State::Pressed : State::Normal;
    Image* target = GetTarget();
    if (!target || state == m_shown) return;
    if (m_shown == State::Normal) {
        m_normalSprite = target->GetSprite();
        m_normalColor = m_fade.IsDone() ? target->GetColor() : m_normalColor;
    }
    m_shown = state;
    const SpriteRef& special = state == State::Pressed    ? m_pressedSprite
                               : state == State::Disabled ? m_disabledSprite
                                                          : nullptr;
    if (m_pressedSprite || m_disabledSprite) target->SetSprite(special ? special : m_normalSprite);
    if (!m_isTinted || special) return;
    const Color color = state == State::Normal
                            ? m_normalColor
                            : Multiply(m_normalColor, state == State::Pressed ? PRESSED_TINT : DISABLED_TINT);
    m_fade.Stop();
    if (atOnce)
        target->SetColor(color);
    else
        m_fade = TweenColor(*target, color, FADE_SECONDS).InRealTime().Play();
}

static const RegisterComponent s_selectable = ComponentFields<Selectable>()
                                                  .Field("interactable", &Selectable::SetInteractable)
                                                  .Field("target", &Selectable::SetTarget)
                                                  .Field("tinted", &Selectable::SetTinted)
                                                  .Field("pressedSprite", &Selectable::SetPressedSprite)
                                                  .Field("disabledSprite", &Selectable::SetDisabledSprite);

}  // namespace engine
