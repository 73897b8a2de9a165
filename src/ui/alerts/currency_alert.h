#pragma once
#include <functional>
#include <string>

#include "ui/alerts/base_alert_component.h"

namespace game {

struct CurrencyAlertModel : BaseAlertComModel {
    std::string desc;
    std::function<void()> leftAction;
    std::function<void()> rightAction;
};

// Tells that a currency is short, and offers the shop.
class CurrencyAlert : public BaseAlertComponent {
  public:
    static void OpenAlert(const std::string& title, CurrencyAlertModel alertModel, const std::string& tag);
    static void CloseAlert(const std::string& tag);

    void UpdateContents() override;
};

}  // namespace game
