#include "engine/ui/selectable.h"

#include "engine/scene/component_type.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"

namespace engine {
namespace {

constexpr float FADE_SECONDS = 0.1f;
constexpr Color PRESSED_TINT{200, 200, 200, 255};
constexpr Color DISABLED_TINT{200, 200, 200, 128};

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

// The target keeps its own colour: a click may change it while the tint still fades.
void Selectable::ShowState(bool atOnce) {
    const State state = !m_isInteractable ? State::Disabled : m_isPressed ? State::Pressed : State::Normal;
    Image* target = GetTarget();
    if (!target || state == m_shown) return;
    if (m_shown == State::Normal) m_normalSprite = target->GetSprite();
    m_shown = state;
    OnStateChanged(state, atOnce);
    const SpriteRef& special = state == State::Pressed    ? m_pressedSprite
                               : state == State::Disabled ? m_disabledSprite
                                                          : nullptr;
    if (m_pressedSprite || m_disabledSprite) target->SetSprite(special ? special : m_normalSprite);
    if (!m_isTinted) return;
    const Color tint = special || state == State::Normal ? Color{}
                       : state == State::Pressed         ? PRESSED_TINT
                                                         : DISABLED_TINT;
    m_fade.Stop();
    if (atOnce)
        target->SetTint(tint);
    else
        m_fade = Tween::Change<Color>(
                     *target, [target] { return target->GetTint(); },
                     [target](Color faded) { target->SetTint(faded); }, tint, FADE_SECONDS)
                     .InRealTime()
                     .Play();
}

static const RegisterComponent s_selectable = ComponentFields<Selectable>()
                                                  .Field("interactable", &Selectable::SetInteractable)
                                                  .Field("target", &Selectable::SetTarget)
                                                  .Field("tinted", &Selectable::SetTinted)
                                                  .Field("pressedSprite", &Selectable::SetPressedSprite)
                                                  .Field("disabledSprite", &Selectable::SetDisabledSprite);

}  // namespace engine
