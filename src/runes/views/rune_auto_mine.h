#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "ui/alerts/base_alert_component.h"
#include "ui/collection/row_list.h"

namespace game {

class Message;

// What one step of digging has brought, or, with a text, why it went no further.
struct RuneAutoMineItemCellViewModel {
    int32_t order = 0;
    int32_t runeFragment = 0;
    int32_t runeId = 0;
    int32_t minePlaceId = 0;
    int32_t activePlaceId = 0;  // that has opened; 0 for none
    std::string tip;
};

// Digs one rune after the other until the player says stop, the energy is used up, or the bag is full.
class RuneAutoMine : public BaseAlertComponent {
  public:
    RuneAutoMine();
    static void OpenAlert();

    void OnActivate() override;
    void OnDeactivate() override;
    using BaseAlertComponent::UpdateContents;
    void UpdateContents() override;

  private:
    void OnClickedActionButton();
    engine::Routine BeginAutoDiging();
    void OnReceiveMineResult(Message& message);
    void AddRow(RuneAutoMineItemCellViewModel row);
    void ShowState(bool isRunning);

    std::vector<RuneAutoMineItemCellViewModel> m_rows;  // the latest first
    RowList m_list;
    engine::RoutineHandle m_digging;
    int32_t m_autoCount = 0;
    bool m_hasDiged = false;
};

}  // namespace game
