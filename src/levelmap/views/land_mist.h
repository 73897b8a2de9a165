#pragma once
#include <vector>

#include "engine/scene/tween.h"
#include "ui/base_view.h"

namespace engine {
class WorldGraphic;
}

namespace game {

// Dark mist over a land that isn't won yet: what stands there lies in dusk, and clouds hide its edges.
class LandMist : public BaseView {
  public:
    void Show(bool isMisty);
    bool IsMisty() const { return m_isMisty; }
    // Clears it, before everybody's eyes.
    engine::Routine Lift();
    void Hurry();

  private:
    std::vector<engine::WorldGraphic*> GetScenery() const;

    bool m_isMisty = false;
    std::vector<engine::TweenHandle> m_lifting;
};

}  // namespace game
