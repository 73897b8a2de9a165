#pragma once
#include "ui/base_page.h"

namespace game {

class Message;

// The field of a battle: its land, both sides and the pets beside them. The battle itself is over long before
// anybody sees its end.
class PVEBattleLevelPage : public BasePage {
  public:
    std::string GetPagePath() const override;
    void SetParams(const UiParams& uiParams) override;  // "STAGE_RESOURCE_MAP"
    void OnActivate() override;
    void UpdateMe() override;

  private:
    void AdjustToScreen();
    void ShowPet(const char* side, int32_t petId);
    void OnFightComplete(Message& message);
    void OnApplicationPauseStatusChanged(Message& message);
};

}  // namespace game
