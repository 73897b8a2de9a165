#pragma once
#include "ui/base_page.h"

namespace game {

// Where developers change a player's state: a line for commands, and a button for each currency.
class DebugConsolePage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override;

    void OnActivate() override;

  private:
    void OnRunButtonClicked();
    void OnClearButtonClickd();
    void OnEarnButtonClicked(int currencyId);
    ButtonCom* FindButtonOfCurrency(int id);
};

}  // namespace game
