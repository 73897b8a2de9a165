#pragma once
#include <utility>
#include <vector>

#include "pets/views/pet_cell_view.h"
#include "ui/alerts/base_alert_component.h"

namespace game {

// The tabs of the pet list: all pets, those of each quality, and those that haven't hatched.
struct PetClassConfig {
    static constexpr int32_t ALL = 0, FRAGMENTS = 9;
    static const std::vector<std::pair<int32_t, const char*>>& PetClassList();
};

// The player's pets, over the page of one: a tap on another shows it there. What still waits to hatch comes
// last.
class PetSelection : public BaseAlertComponent {
  public:
    static AlertPageModel GenAlertPageModel();
    // The pet that is shown at home leads the list, then come the best ones.
    static std::vector<PetCellViewModel> ListCells();

    void UpdateContents() override;

  private:
    void OnClickSelectionButton(int32_t id);

    int32_t m_selectedClassTypeID = PetClassConfig::ALL;
};

}  // namespace game
