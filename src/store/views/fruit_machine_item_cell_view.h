#pragma once
#include "ui/collection/collection_view.h"

namespace Torvane::Game {
class PBFruitMachineItemConfig;
}

namespace game {

struct FruitMachineItemCellViewModel {
    const Torvane::Game::PBFruitMachineItemConfig* itemConfig = nullptr;
    bool empty = false;
    bool collected = false;
};

// A slot of a fruit machine: what lies in it, or the mark that it has been drawn.
class FruitMachineItemCellView : public CollectionViewCell {
  public:
    void UpdateContent(const FruitMachineItemCellViewModel& model);
    // Lets what lies in it vanish in a flash. A slot that has been drawn stays as it is.
    void PlayUnlockAnimation();

  private:
    void ResetUI();
    engine::Routine Unlock();
};

}  // namespace game
