#include "ui/buttons/base_scene_button.h"

#include "engine/ui/canvas.h"
#include "engine/ui/world_graphic.h"

namespace game {

void BaseSceneButton::SetSpriteRenderLayerToUI(int tutorialSortingOrder) {
    const auto lift = [&](auto* part) {
        const int origin = originSortingOrder.try_emplace(part, part->GetSortingOrder()).first->second;
        part->SetSortingOrder(tutorialSortingOrder + origin);
        part->SetSortingLayer(engine::SortingLayer::UI);
    };
    std::vector<engine::WorldGraphic*> graphics;
    std::vector<engine::Canvas*> canvases;
    GetNode().CollectBelow(graphics);
    GetNode().CollectBelow(canvases);
    std::ranges::for_each(graphics, lift);
    std::ranges::for_each(canvases, lift);
}

}  // namespace game
