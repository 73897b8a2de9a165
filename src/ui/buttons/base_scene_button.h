#pragma once
#include <map>
#include <vector>

#include "engine/ui/graphic.h"
#include "ui/base_component.h"

namespace game {

// A building or another thing of a map that darkens while it is pressed. What a click does is up to the
// derived class.
class BaseSceneButton : public BaseComponent {
  public:
    std::vector<engine::Ref<engine::Graphic>> targetRenderers;
    bool isDisable = false;

    // Lifts all that is drawn of it above the pages, for the tutorial that points at it. Its parts keep their
    // order among each other, however often it is lifted.
    void SetSpriteRenderLayerToUI(int tutorialSortingOrder);

    void OnPointerEnter(engine::PointerEvent&) override {}
    void OnPointerExit(engine::PointerEvent&) override {}
    void OnPointerDown(engine::PointerEvent&) override { Tint(PRESS_COLOR); }
    void OnPointerUp(engine::PointerEvent&) override { Tint(NORMAL_COLOR); }
    void OnPointerClick(engine::PointerEvent&) override { Tint(NORMAL_COLOR); }

  private:
    static constexpr engine::Color NORMAL_COLOR{255, 255, 255, 255};
    static constexpr engine::Color PRESS_COLOR{201, 201, 201, 255};

    void Tint(engine::Color color) {
        if (isDisable) return;
        for (const engine::Ref<engine::Graphic>& target : targetRenderers)
            if (target) target->SetColor(color);
    }

    std::map<const void*, int> originSortingOrder;
};

}  // namespace game
