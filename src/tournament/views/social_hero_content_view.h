#pragma once
#include <memory>

#include "ui/base_view.h"

namespace game {

struct HeroModel;
struct SocialUserModel;

// The heroes of another player's team: a row of faces, and of the chosen one all that he wears.
class SocialHeroContentView : public BaseView {
  public:
    void UpdateContents(std::shared_ptr<SocialUserModel> socialModel);

  private:
    using Hero = std::shared_ptr<HeroModel>;

    void Select(const Hero& hero);
    void ShowRow();
    void ShowGear(const HeroModel& hero);
    void ShowRunes(const HeroModel& hero);

    std::shared_ptr<SocialUserModel> m_player;
    Hero m_selected;
};

}  // namespace game
