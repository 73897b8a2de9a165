#pragma once
#include <cstdint>

#include "engine/input/pointer.h"

namespace game {

// Hands an event that an element received on to what lies behind it: a panel that takes touches, say, lets a
// click through to the button below.
class ForwardPointerEvent {
  public:
    ForwardPointerEvent(engine::Node* root, const engine::PointerEvent& data) : _root(root), _data(data) {}

    // To the first element behind the root that takes this kind of event, such as Component::POINTER_CLICK.
    void To(uint32_t kind);

  private:
    engine::Ref<engine::Node> _root;
    engine::PointerEvent _data;
};

class SceneObjectExtensions {
  public:
    static game::ForwardPointerEvent ForwardPointerEvent(engine::Node* sceneObject,
                                                         const engine::PointerEvent& eventData) {
        return {sceneObject, eventData};
    }
};

}  // namespace game
