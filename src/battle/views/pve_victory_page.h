#pragma once
#include <optional>

#include "levelmap/pve_result_view_model.h"
#include "ui/base_page.h"

namespace game {

// After a won stage: its stars and all that it has brought. Leaving it leads back to the map.
class PVEVictoryPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override;
    void SetParams(const UiParams& uiParams) override;  // "ViewModel"
    void OnActivate() override;
    void ClosePage() override;

  private:
    void ShowDrops();
    void TakeAwaySecondRow();
    void ShowSoldGear();

    std::optional<PVEResultViewModel> m_result;
};

}  // namespace game
