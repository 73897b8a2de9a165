#include "ui/widgets/dropdown_com.h"

#include "app/audio_manager.h"
#include "engine/scene/component_type.h"

namespace game {

void DropdownCom::OnPointerDown(engine::PointerEvent& event) {
    Dropdown::OnPointerDown(event);
    m_onPointDown.Invoke(event);
}

void DropdownCom::OnPointerUp(engine::PointerEvent& event) {
    Dropdown::OnPointerUp(event);
    m_onPointUp.Invoke(event);
}

void DropdownCom::OnPointerClick(engine::PointerEvent& event) {
    Dropdown::OnPointerClick(event);
    m_onPointClick.Invoke(event);
    AudioManager::PlayAudio(AudioType::ClickedButton);
}

static const engine::RegisterComponent s_dropdownCom =
    engine::ComponentFields<DropdownCom, engine::Dropdown>("DropdownCom");

}  // namespace game
