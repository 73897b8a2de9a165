#pragma once
#include <vector>

#include "engine/scene/component.h"

namespace engine {

// Darkens all that lies below its canvas. Nobody looks there, so what only breathes or waves holds still
// until the shade is gone.
class Shade : public Component {
  public:
    static bool Covers(const Node& node);
    static const std::vector<const Shade*>& GetAll();

    void OnActivate() override;
    void OnDeactivate() override;
};

}  // namespace engine
