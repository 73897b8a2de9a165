#pragma once
#include "ui/base_component.h"

namespace game {

// Keeps an element from being wider than it may, whatever its anchors make of it on a wide screen.
class ElementSizeFilter : public BaseComponent {
  public:
    bool filterByRatio = false;  // only notes the size in the log
    bool filterByMaxWidth = false;
    float maxWidth = 0;
    float maxHeight = 0;  // has no effect yet

    void OnCreate() override;
};

}  // namespace game
