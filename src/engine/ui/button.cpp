#include "engine/ui/button.h"

#include "engine/scene/component_type.h"

namespace engine {

void Button::OnPointerClick(PointerEvent&) {
    if (IsInteractable()) m_onClick.Invoke();
}

static const RegisterComponent s_button = ComponentFields<Button, Selectable>("Button");

}  // namespace engine
