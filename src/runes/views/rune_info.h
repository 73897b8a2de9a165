#pragma once
#include <cstdint>
#include <memory>

#include "ui/alerts/base_alert_component.h"

namespace game {

class Message;
struct RuneModel;

struct RuneInfoAlertModel : BaseAlertComModel {
    std::shared_ptr<RuneModel> rune;
    bool isOwn = false;  // else it can only be looked at
};

// All about one rune. The player's own are locked here, and melted together with others.
class RuneInfo : public BaseAlertComponent {
  public:
    static void OpenAlert(std::shared_ptr<RuneModel> rune, bool isSocial);
    // A rune that nobody has yet; nothing opens when there is none.
    static void OpenAlert(int32_t runeId, bool isOverlay);

    void OnActivate() override;
    using BaseAlertComponent::UpdateContents;
    void UpdateContents() override;

  private:
    void OnClickedLockButton();
    void OnRuneChanged(Message& message);
};

}  // namespace game
