#pragma once
#include "ui/base_view.h"

namespace game {

class Message;

// The buttons beside a battle: twice the speed, skills by hand or by themselves, help, and giving up. Battles
// against players always run by themselves, and nobody gives them up.
class BattleButtonContentView : public BaseView {
  public:
    void OnActivate() override;

  protected:
    virtual bool IsTournament() const = 0;

  private:
    void UpdateContents();
    void OnRefreshSpeedValue();
    void UpdateAutoContent();
    void ShowDarkBuff();

    void OnClickAddSpeed();
    void OnClickedAutoButton();
    void OnClickClose();
    void OnClickedRuleButton();
    void SetInteractable(bool isInteractable);
    void OnSelectSkill(Message&) { SetInteractable(false); }
    void OnSkillSelected(Message&) { SetInteractable(true); }
};

class PVEBattleButtonContentView : public BattleButtonContentView {
    bool IsTournament() const override { return false; }
};
class PVPBattleButtonContentView : public BattleButtonContentView {
    bool IsTournament() const override { return true; }
};

}  // namespace game
