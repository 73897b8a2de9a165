#pragma once
#include "app/custom_double.h"
#include "app/ordered_map.h"
#include "ui/base_page.h"

namespace game {

class Message;
struct BattleFinishCommand;

struct DarkRushVictoryViewModel {
    OrderedMap<int32_t, CustomDouble> currencies;
    int32_t currentRound = 0;
    int32_t maxRound = 0;  // the best so far, this one included
    bool isShowNew = false;
    int32_t stageID = 0;
};

// After a dark rush, or a raid of it: how far the player has come, his best, and what it has paid.
class DarkRushVictoryPage : public BaseClosablePage {
  public:
    static DarkRushVictoryViewModel GenerateViewModel(const BattleFinishCommand& command,
                                                      int32_t currentRound, int32_t historyRound);

    std::string GetPagePath() const override;
    void SetParams(const UiParams& uiParams) override;  // "ViewModel"
    void OnActivate() override;
    void OnDeactivate() override;
    void ClosePage() override;

  private:
    void Quit();
    void OnEventChanged(Message&) { Quit(); }

    int32_t m_stageId = 0;
};

}  // namespace game
