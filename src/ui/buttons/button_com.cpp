#include "ui/buttons/button_com.h"

#include "app/audio_manager.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/ui/graphic.h"
#include "ui/widgets/spring.h"

namespace game {
namespace {

constexpr engine::Color PRESSED{128, 128, 128, 255};
constexpr engine::Color NORMAL{255, 255, 255, 255};
constexpr float PRESSED_SCALE = 0.85f;
constexpr float PRESS_SECONDS = 0.2f;
constexpr float SPRING_SECONDS = 0.1f;  // there and back
constexpr double SHORT_PRESS = 0.1;     // seconds; after less than that nothing springs

}  // namespace

void ButtonCom::TintTargets(engine::Color color) {
    for (const engine::Ref<engine::Graphic>& graphic : m_targetGraphics)
        if (graphic) graphic->SetColor(color);
}

void ButtonCom::OnPointerDown(engine::PointerEvent& event) {
    if (m_targetGraphics.empty())
        Button::OnPointerDown(event);
    else if (IsInteractable())
        TintTargets(PRESSED);
    m_onPointDown.Invoke(event);
}

void ButtonCom::OnPointerUp(engine::PointerEvent& event) {
    if (m_targetGraphics.empty())
        Button::OnPointerUp(event);
    else if (IsInteractable())
        TintTargets(NORMAL);
    m_onPointUp.Invoke(event);
}

void ButtonCom::OnPointerClick(engine::PointerEvent& event) {
    if (IsInteractable()) SpringFromTap(GetNode());
    Button::OnPointerClick(event);
    AudioManager::PlayAudio(AudioType::ClickedButton);
}

// ------------------------------------------------------------------------------------------------- animated

void ButtonComAnimation::OnPointerDown(engine::PointerEvent& event) {
    ButtonCom::OnPointerDown(event);
    m_release.Stop();
    TellClick();  // of the tap before, which came so soon that the button never rested
    if (!IsActive()) return;
    m_isHeld = true;
    m_press = Run(Press());
}

void ButtonComAnimation::OnPointerUp(engine::PointerEvent& event) {
    ButtonCom::OnPointerUp(event);
    SpringBack();
}

void ButtonComAnimation::OnPointerExit(engine::PointerEvent&) { SpringBack(); }

void ButtonComAnimation::OnPointerClick(engine::PointerEvent&) {
    AudioManager::PlayAudio(AudioType::ClickedButton);
    m_isClicked = IsInteractable();
    if (!m_release.IsRunning()) TellClick();
}

void ButtonComAnimation::TellClick() {
    if (std::exchange(m_isClicked, false)) GetOnClick().Invoke();
}

void ButtonComAnimation::OnDeactivate() {
    ButtonCom::OnDeactivate();
    StopRoutines();
    m_scale.Stop();
    m_isHeld = m_isClicked = false;
    GetNode().SetScale(1);
}

void ButtonComAnimation::SpringBack() {
    if (!std::exchange(m_isHeld, false)) return;
    m_press.Stop();
    m_scale.Stop();
    const double pressed = engine::Engine::Current().GetTime() - m_timePressed;
    m_release = Run(pressed > SHORT_PRESS ? Release() : QuickRelease());
}

engine::Routine ButtonComAnimation::Press() {
    m_timePressed = engine::Engine::Current().GetTime();
    m_scale = engine::Tween::Scale(GetNode(), PRESSED_SCALE, PRESS_SECONDS).Play();
    co_await m_scale;
}

engine::Routine ButtonComAnimation::Release() {
    // As far beyond its size as it was below it.
    m_scale = engine::Tween::Scale(GetNode(), 2 - GetNode().GetScale().x, SPRING_SECONDS)
                  .Then(engine::Tween::Scale(GetNode(), 1, SPRING_SECONDS))
                  .Play();
    co_await m_scale;
    co_await engine::EndOfFrame();
    TellClick();
}

engine::Routine ButtonComAnimation::QuickRelease() {
    m_scale = engine::Tween::Scale(GetNode(), 1, PRESS_SECONDS).Play();
    co_await m_scale;
    TellClick();
}

static const engine::RegisterComponent s_buttonCom =
    engine::ComponentFields<ButtonCom, engine::Button>("ButtonCom")
        .Field("targetGraphics", &ButtonCom::SetTargetGraphics);
static const engine::RegisterComponent s_buttonComTab =
    engine::ComponentFields<ButtonComTab, ButtonCom>("ButtonComTab");
static const engine::RegisterComponent s_buttonComAnimation =
    engine::ComponentFields<ButtonComAnimation, ButtonCom>("ButtonComAnimation");

}  // namespace game
