#pragma once
#include "app/custom_double.h"
#include "app/ordered_map.h"
#include "ui/base_page.h"

namespace game {

struct BattleFinishCommand;

struct PVPResultViewModel {
    CustomDouble point = 0;  // below 0 when they were lost
    OrderedMap<int32_t, CustomDouble> currencies;
    bool isVictory = false;
};

// After a battle of the tournament: who has won, and the points and the pay for it.
class PVPResultPage : public BaseClosablePage {
  public:
    static PVPResultViewModel GenerateViewModel(const BattleFinishCommand& command);

    std::string GetPagePath() const override;
    void SetParams(const UiParams& uiParams) override;  // "ViewModel"
    void OnActivate() override;
    void ClosePage() override;
};

}  // namespace game
