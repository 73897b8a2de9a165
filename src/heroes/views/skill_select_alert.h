#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "ui/alerts/base_alert_component.h"

namespace game {

class Message;
struct HeroModel;

// A hero of a higher class knows two skills for his second place; the player chooses which of them he uses.
class SkillSelectAlert : public BaseAlertComponent {
  public:
    // For one of the player's heroes. A toast says when his class leaves nothing to choose yet.
    static void OpenForSecondPlace(const std::string& heroId);
    // Only to be read, of a hero who needn't be the player's.
    static void OpenAlert(int32_t skill1Id, int32_t skill2Id, int32_t current,
                          std::shared_ptr<HeroModel> hero);

    void OnActivate() override;
    void UpdateContents() override;

  private:
    void UpdateSkills();
    void OnSelectSkill(Message& message);
    void OnClickedEquipButton();

    int32_t m_selectedSkillId = 0;
};

}  // namespace game
