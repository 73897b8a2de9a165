#pragma once
#include <cstdint>
#include <string>

#include "ui/base_view.h"

namespace game {

class Message;

// Tells what a talent does now and with one level more, and sells that level.
class TalentOfferView : public BaseView {
  public:
    void Show(int32_t techId);

    void OnActivate() override;

  private:
    void OnUpgradeTechSuccess(Message&);
    void OnUpgradeButtonClicked() const;

    int32_t m_techId = 0;
};

}  // namespace game
