#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "gear/views/gear_backpack.h"

namespace game {

// Sells many pieces at once. The player picks them one by one, or all up to some number of stars; pieces of a
// set only when he says so, and locked ones never.
class GearSellingPack : public BaseAlertComponent {
  public:
    static void OpenAlert();

    void OnActivate() override;
    using BaseAlertComponent::UpdateContents;
    void UpdateContents() override;

  private:
    using Pieces = std::vector<std::shared_ptr<GearModel>>;

    void OnValuedChanged(int stars);
    void OnClickSelectContain();
    void OnClickedSellButton();
    void OnSold(Message& message);
    void ShowPieces(int stars);
    void ShowChoice();
    void FillCell(GearBackpackItemCellView& cell, int place);
    int GetStars() const;

    Pieces m_offered, m_shown;
    std::set<std::string> m_chosen;  // by their ids
    bool m_isSelectedContain = false;
    CellGrid m_grid{GEAR_BAG_GRID, CellGrid::FillWith<GearBackpackItemCellView>(
                                       [this](auto& cell, int place) { FillCell(cell, place); })};
};

}  // namespace game
