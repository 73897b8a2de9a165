#pragma once
#include "ui/base_page.h"

namespace game {

class Message;

// After a dark rush, or a raid of it: how far the player has come, his best, and what it has paid.
class DarkRushVictoryPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override;
    void SetParams(const UiParams& uiParams) override;  // "ViewModel": a DarkRushVictoryViewModel
    void OnActivate() override;
    void ClosePage() override;

  private:
    void Quit();

    int32_t m_stageId = 0;
};

}  // namespace game
