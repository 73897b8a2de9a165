#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "ui/collection/collection_view.h"

namespace game {

// One skill, or a place for one.
struct HeroDetailSkillCellViewModel {
    std::function<void()> clickedEvent;
    std::string lockedTip;  // says, while it is held, what opens a locked place
    std::string skillName;
    std::string iconName;
    int32_t level = 0;
    bool showUpgrade = false;  // the player can pay the next level
    bool showLock = false;
    bool showEmpty = false;
    bool variated = false;  // clothes, gear or runes improve it
    bool showMaxLevel = false;
};

// A skill in a grid: on its hero's page and in the hero book.
class HeroDetailSkillCellView : public CollectionViewCell {
  public:
    void UpdateContent(const HeroDetailSkillCellViewModel& model, float iconWidth, float iconHeight);

  private:
    void ShowIcon(const HeroDetailSkillCellViewModel& model, float iconWidth, float iconHeight);
};

}  // namespace game
