#pragma once
#include <string>

#include "ui/base_component.h"

namespace game {

// Notes on an object which template it was made from, for the tools that compare pages with their templates.
// The game itself never looks at it.
class TemplateTracking : public BaseComponent {
  public:
    std::string sourceTemplateName;
    bool ignoreTemplateTracking = true;
};

}  // namespace game
