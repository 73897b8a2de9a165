#include "engine/scene/component.h"

#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/scene/scene.h"

namespace engine {

Component::~Component() {
    EndLife();
    if (m_node) StopRoutines();
}

Routines& Component::GetRoutines() const { return Engine::Current().GetRoutines(); }

RoutineHandle Component::Run(Routine routine) { return GetRoutines().Start(std::move(routine), this); }

void Component::StopRoutines() { GetRoutines().StopOwnedBy(this); }

void Component::SetEnabled(bool enabled) {
    if (m_isEnabled == enabled) return;
    m_isEnabled = enabled;
    enabled ? m_node->Activate(*this) : m_node->Deactivate(*this);
    m_node->MarkLayout();
    m_node->MarkChanged();
}

void Component::Destroy() {
    if (m_isDestroyed) return;
    m_node->GetScene().m_componentsToDestroy.emplace_back(this);
}

}  // namespace engine
