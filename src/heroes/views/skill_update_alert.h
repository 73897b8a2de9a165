#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "ui/alerts/base_alert_component.h"

namespace Torvane::Game {
class PBActiveSkillConfig;
class PBPassiveSkillConfig;
}  // namespace Torvane::Game

namespace engine {
class Node;
}

namespace game {

class Message;
struct AlertPageModel;
struct HeroModel;
struct HeroSkillsCellViewModel;

// The frame that all questions about skills share. Those that may cost something have the balances above.
AlertPageModel MakeSkillAlert(const char* titleKey, const char* templateName,
                              std::shared_ptr<BaseAlertComModel> model, bool hasCurrencies);

// Where nothing can be pressed, the words reach down to the frame.
void TakeRoomOfButtons(engine::Node* words);

// What a passive skill gives, and apart from that what clothes, gear and runes add: "+5.0%(+1.0%)". An
// addition of nothing is only told when showsNothing is set.
std::string GetPassiveSkillValue(const HeroModel& hero, const Torvane::Game::PBPassiveSkillConfig& skill,
                                 bool showsNothing = false);

// A hero's skill: what it does, what its next level brings and costs. A passive one can also be exchanged,
// for gems, for another that chance picks.
class SkillUpdateAlert : public BaseAlertComponent {
  public:
    static constexpr const char* ALERT_TAG = "SkillUpdateAlert";
    static constexpr double REPLACE_PRICE = 200;  // gems

    static void OpenAlert(const HeroSkillsCellViewModel& skill);
    static void OpenAlert(const std::string& heroId, int32_t skillId, int32_t skillSlot,
                          const std::string& iconName, bool isPassive);
    // Only to be read, of a hero who needn't be the player's.
    static void OpenAlert(std::shared_ptr<HeroModel> hero, int32_t skillId, int32_t skillSlot,
                          const std::string& iconName);

    void OnActivate() override;
    void UpdateContents() override;

  private:
    void ShowPassive(const HeroModel& hero, const Torvane::Game::PBPassiveSkillConfig& skill);
    void ShowActive(const HeroModel& hero, const Torvane::Game::PBActiveSkillConfig& skill);
    void UpdateSkill();
    void Rollskill();
    void OnSkillUpdate(Message& message);
};

}  // namespace game
