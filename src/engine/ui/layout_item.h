#pragma once
#include "engine/base/geometry.h"

namespace engine {

// A component that knows how large its node would like to be. Layouts ask all of a node and take the largest
// answer; a negative one says nothing.
class LayoutItem {
  public:
    virtual ~LayoutItem() = default;
    virtual Vec2 GetPreferredSize() const = 0;
};

}  // namespace engine
