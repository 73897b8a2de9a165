#pragma once
#include <memory>
#include <vector>

#include "battle/views/battle_avatar_cell.h"

namespace game {

class Message;
struct ActiveSkillSelectCommand;

// The player's heroes at the lower edge of a battle. Here he decides whom a skill reaches when he plays by
// hand: he touches one of those who can be chosen, or the hero's own face for a plain blow.
class BattleRoundContentView : public BaseView {
  public:
    void OnActivate() override;

  private:
    void ShowHeroes();
    void UpdateContents();
    void Choose(int32_t actorId);  // 0 for a plain blow
    engine::Routine TellOfRest();
    void ShowHint(const char* key);

    void OnSideEnters(Message& message);
    void OnSelectSkill(Message& message);
    void OnUpdateSkill(Message& message);
    void OnSelectRole(Message& message);
    void OnActorInfo(Message& message);
    void OnSkillSelected(Message& message);

    std::vector<BattleAvatarCell::Model> m_heroes;
    std::shared_ptr<const ActiveSkillSelectCommand> m_choice;  // that waits for him
};

}  // namespace game
