#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "ui/base_view.h"

namespace game {

// The effects of a battle: blows, skills, and buffs that can be seen. Each hangs on whoever it meets and
// moves with him. Their figures are kept for the next time.
class BattleEffectContentView : public BaseView {
  public:
    struct Effect {
        std::string name;                 // of its figure
        std::string animation = "burst";  // "loop" for what lasts
        int sortingOrder = 0;
        bool isMirrored = false;  // made for a blow from the left
    };

    // Plays it once.
    void Show(const Effect& effect, engine::Node& parent);
    // Goes on until it is ended.
    engine::Ref<engine::Node> Keep(const Effect& effect, engine::Node& parent);
    void End(engine::Node& effect);

  private:
    engine::Node* Take(const Effect& effect, engine::Node& parent);
    engine::Routine PlayOnce(engine::Ref<engine::Node> node, std::string animation);

    std::unordered_map<std::string, std::vector<engine::Ref<engine::Node>>> m_resting;
};

}  // namespace game
