/*
 * Adds up the scene changes made while an outermost Swaying lives, so that CountMoves can subtract
 * them.
 */
#include "engine/scene/swaying.h"

#include "engine/base/static_state.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"

namespace engine {
namespace {

bool s_isSwaying;
uint64_t s_swayed;  // changes of the scene
const StaticState s_swayingState(StaticState::OfProcess, s_isSwaying, s_swayed);

uint64_t CountChanges() { return Engine::Current().GetScene().GetChangeCount(); }

}  // namespace

// Inner ones do nothing, or their changes would be added twice: an outer span of 5 with 2 inside
// counts 5, not 7.
Swaying::Swaying(bool isSwaying) : m_isOutermost(isSwaying && !s_isSwaying) {
    if (!m_isOutermost) return;
    s_isSwaying = true;
    m_changesBefore = CountChanges();
}

Swaying::~Swaying() {
    if (!m_isOutermost) return;
    s_isSwaying = false;
    s_swayed += CountChanges() - m_changesBefore;
}

uint64_t Swaying::CountMoves(const Scene& scene) { return scene.GetChangeCount() - s_swayed; }

}  // namespace engine
