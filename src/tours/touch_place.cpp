#include "tours/touch_place.h"

#include "engine/scene/node.h"
#include "engine/ui/canvas.h"
#include "engine/ui/world_graphic.h"

namespace game {

engine::Vec2 GetTouchPlace(const engine::Node& node) {
    const auto* area = node.Get<engine::TouchArea>();
    return engine::LocalToScreen(node, area ? area->GetOffset() : node.GetRect().Center());
}

}  // namespace game
