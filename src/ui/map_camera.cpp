#include "ui/map_camera.h"

#include <algorithm>

#include "engine/scene/component_type.h"
#include "engine/ui/camera.h"
#include "engine/ui/screen.h"
#include "ui/render_layers.h"

namespace game {

void MapCamera::OnActivate() {
    if (auto* camera = GetNode().Get<engine::Camera>()) camera->SetLayers(MaskOf(RenderLayer::Default));
    Fit();
}

void MapCamera::Fit() {
    auto* camera = GetNode().Get<engine::Camera>();
    const engine::Vec2 screen = engine::Screen::GetSize();
    if (!camera || screen.x <= 0) return;
    const float size = std::max(LEAST_HEIGHT, LEAST_WIDTH * screen.y / screen.x) / 2;
    if (camera->GetSize() != size) camera->SetSize(size);
}

void MapCamera::Follow(engine::Vec2 fingerFrom, engine::Vec2 fingerTo) {
    if (const auto* camera = GetNode().Get<engine::Camera>())
        Move((fingerFrom - fingerTo) / camera->GetPixelsPerUnit());
}

void MapCamera::Move(engine::Vec2 distance) {
    const engine::Vec2 place = GetNode().GetLocalPosition() + distance;
    GetNode().SetLocalPosition({std::clamp(place.x, -reach, reach), std::clamp(place.y, lowest, highest)});
}

static const engine::RegisterComponent s_camera = engine::ComponentFields<MapCamera>("MapCamera")
                                                      .Field("reach", &MapCamera::reach)
                                                      .Field("lowest", &MapCamera::lowest)
                                                      .Field("highest", &MapCamera::highest);

}  // namespace game
