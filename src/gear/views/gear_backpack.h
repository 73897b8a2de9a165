#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "gear/views/gear_backpack_item_cell_view.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/collection/cell_grid.h"

namespace game {

struct AlertPageModel;
class Message;

// How places of the gear bag stand, wherever it is opened.
inline constexpr CellGrid::Look GEAR_BAG_GRID{.cell = "GearBackpackItemCellView",
                                              .size = {122, 122},
                                              .space = {40, 28},
                                              .margins = {.left = 18, .right = 18, .top = 20, .bottom = 20}};

// The gear bag: all pieces that nobody wears, or those for one class. From here the player looks at a piece,
// sells what he doesn't need, and makes room for more.
class GearBackpack : public BaseAlertComponent {
  public:
    static AlertPageModel GenAlertPageModel();
    static void OpenAlert();

    void OnActivate() override;
    using BaseAlertComponent::UpdateContents;
    void UpdateContents() override;

  private:
    void OnReloadView(Message& message);
    void OnClickSelectionButton(int32_t classTypeId);
    void FillCell(GearBackpackItemCellView& cell, int place) const;

    int32_t m_selectedClassTypeId = 0;  // 0 for all
    std::vector<std::shared_ptr<GearModel>> m_pieces;
    CellGrid m_grid{GEAR_BAG_GRID, CellGrid::FillWith<GearBackpackItemCellView>(
                                       [this](auto& cell, int place) { FillCell(cell, place); })};
};

}  // namespace game
