#pragma once
#include "engine/base/geometry.h"
#include "ui/managed_updates.h"

namespace game {

// The camera of a map that is larger than the screen. Whatever the screen's shape, it shows at least a
// phone's part of the map and never looks over its sides; higher screens see more of it above and below.
class MapCamera : public BaseComponent {
  public:
    static constexpr float LEAST_WIDTH = 7.5f, LEAST_HEIGHT = 13.34f;  // in units of the map

    // How far it can be moved to either side, down and up.
    float reach = 0, lowest = 0, highest = 0;

    // The map follows the finger.
    void Follow(engine::Vec2 fingerFrom, engine::Vec2 fingerTo);
    void Move(engine::Vec2 distance);

    void OnActivate() override;
    void OnLateFrame() override { Fit(); }

  private:
    void Fit();
};

}  // namespace game
