#pragma once
#include <string_view>

#include "ui/base_component.h"

namespace game {

// The window of a question or notice, behind which somebody waits on a road. Its places are the children of
// "places".
class BoxScene : public BaseComponent {
  public:
    // The same question is always asked at the same place.
    void ShowPlaceOf(std::string_view question);
};

}  // namespace game
