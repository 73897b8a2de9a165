#pragma once
#include <string>
#include <vector>

#include "player/currency_price_model.h"
#include "ui/alerts/base_alert_component.h"

namespace game {

// Tells what pieces of gear bring, sells them if the player agrees, and shows what he got.
class GearSellBox : public BaseAlertComponent {
  public:
    // By their ids; what isn't in the bag brings nothing.
    static void OpenAlert(std::vector<std::string> pieces);

    void OnActivate() override;
    using BaseAlertComponent::UpdateContents;
    void UpdateContents() override;

  private:
    void OnClickedSure();
    void ShowReceived(const CurrencyPriceModel::Amounts& received);
    void ShowState(bool isSold);
    void ShowMaterials(bool isShown);

    std::vector<std::string> m_pieces;
    bool m_isAsked = false;  // the server, for this sale
};

}  // namespace game
