#pragma once
#include <cstdint>

#include "ui/base_view.h"

namespace Torvane::Game {
class PBGearConfig;
}

namespace game {

struct GearSlotCellModel;

// A piece of gear as the book shows it: `isSelected` says that the player has found it.
GearSlotCellModel MakeGearBookCell(const Torvane::Game::PBGearConfig& gear);

// It lies in the dark until then. A touch tells all about it, as it is at its highest level.
class GearBookItemCellView : public BaseView {
  public:
    void UpdateContent(const GearSlotCellModel& model);

    void OnActivate() override;

  private:
    int32_t m_gearId = 0;
};

}  // namespace game
