#pragma once
#include "battle/views/formation_edit_view.h"

namespace game {

// The heroes of a journey side by side, in the order of their template's layout.
class ExploreHeroFormationEditView : public PVEHeroFormationEditView {
  public:
    void Init(float side);
};

}  // namespace game
