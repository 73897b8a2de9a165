#pragma once
#include <memory>
#include <string>
#include <vector>

#include "runes/views/rune_package_item_cell_view.h"
#include "ui/alerts/base_alert_component.h"

namespace game {

class Message;

struct RuneSynthesisAlertModel : BaseAlertComModel {
    std::string selectRuneUUID;  // empty until one is chosen
};

// Melts runes down for another one, which grows by them. The player chooses that one first, unless he comes
// with it, and then those that it takes.
class RuneSynthesis : public BaseAlertComponent {
  public:
    static void OpenAlert(const std::shared_ptr<RuneModel>& rune);  // nothing: he chooses it

    void OnActivate() override;
    using BaseAlertComponent::UpdateContents;
    void UpdateContents() override;

  private:
    std::shared_ptr<RuneModel> GetTarget() const;
    void ShowTarget();
    void FillCell(RunePackageItemCellView& cell, int place);
    void OnRuneClicked(const std::string& id);
    void OnClickedSynthesis();
    void OnSynthesisSuccess(Message& message);

    std::vector<std::shared_ptr<RuneModel>> m_offered;
    std::vector<std::string> m_selectedMaterials;
    CellGrid m_grid{RUNE_GRID, CellGrid::FillWith<RunePackageItemCellView>(
                                   [this](auto& cell, int place) { FillCell(cell, place); })};
};

}  // namespace game
