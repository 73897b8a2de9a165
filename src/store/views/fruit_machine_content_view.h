#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/tween.h"
#include "store/views/fruit_machine_item_cell_view.h"
#include "ui/base_view.h"
#include "ui/collection/cell_grid.h"

namespace game {

struct FruitMachineModel;

// One fruit machine: its slots, the way to the award that is certain, and the button that draws.
class FruitMachineContentView : public BaseView {
  public:
    void OnActivate() override;
    void OnDeactivate() override;

    // As it is now. A machine that the player doesn't have changes nothing.
    void UpdateContent(int32_t machineId);
    void PlayUnlockItemAnimation(int32_t slotId);
    void PlayAllUnlockAnimations();

  private:
    void UpdateGuarenteeContent(const FruitMachineModel& machine);
    void ShowAward(const FruitMachineModel& machine, bool isReady);
    void SetWobbling(bool isWobbling);
    void UpdateUpgradeContents(const FruitMachineModel& machine);
    void SetupViewModels();
    void OnClickedCollectButton();

    int32_t m_machineId = 0;
    std::vector<FruitMachineItemCellViewModel> m_slots;
    CellGrid m_grid{{.cell = "FruitMachineItemCellView",
                     .size = {130, 135},
                     .space = {18, 18},
                     .margins = {.left = 15, .right = 15, .top = 10, .bottom = 10}},
                    CellGrid::FillWith<FruitMachineItemCellView>(
                        [this](auto& cell, int slot) { cell.UpdateContent(m_slots[size_t(slot)]); })};
    engine::TweenHandle m_wobble;
};

}  // namespace game
