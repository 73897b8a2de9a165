#pragma once
#include <functional>

#include "engine/base/geometry.h"
#include "engine/draw/sprite.h"
#include "ui/base_view.h"

namespace game {

// A stage in the row of stages: small beside the middle. There it leaves its halo to its lord, who steps out.
class DarkRushStageCellView : public BaseView {
  public:
    // Stages that aren't open are grey.
    void UpdateContent(engine::SpriteRef icon, bool isOpen);
    // At once, or in half a second.
    void Place(engine::Vec2 position, bool isFocus);
    void Move(engine::Vec2 position, bool isFocus, std::function<void()> onComplete = {});

  private:
    engine::Routine PlayMove(engine::Vec2 position, bool isFocus, std::function<void()> onComplete);
    void LetLordStepOut(bool isFocus);
};

}  // namespace game
