#include "ui/forward_pointer_event.h"

#include "engine/scene/engine.h"
#include "engine/scene/node.h"

namespace game {

void ForwardPointerEvent::To(uint32_t kind) {
    if (!_root) return;
    bool isBehind = false;
    for (engine::Node* hit : engine::Engine::Current().GetPointer().GetHits(_data.position)) {
        if (isBehind && engine::PointerInput::SendOnlyTo(*hit, kind, _data)) return;
        isBehind = isBehind || _root == hit;
    }
}

}  // namespace game
