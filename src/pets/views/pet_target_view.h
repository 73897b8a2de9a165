#pragma once
#include "ui/base_view.h"

namespace Torvane::Game {
class PBPetConfig;
}

namespace game {

// Whom a pet helps or weakens: in words, and as a picture of the places in a battle or of hero classes.
class PetTargetView : public BaseView {
  public:
    void UpdateContent(const Torvane::Game::PBPetConfig& pet);
};

}  // namespace game
