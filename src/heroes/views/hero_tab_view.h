#pragma once
#include <string>

#include "ui/base_view.h"

namespace game {

struct HeroModel;

// One of the five tabs of a hero's page. The page tells the chosen one its hero: when it is chosen, when
// another hero follows, and whenever he has changed. The others are inactive and hear nothing.
//
// Each has a template of its own, which HeroDetailPage.xml places: HeroUpgradeTab, HeroSkillTab and so on.
class HeroTabView : public BaseView {
  public:
    void UpdateContent(HeroModel& shown);

    void OnDeactivate() override;

  protected:
    // Draws everything anew.
    virtual void ShowHero(HeroModel& shown) = 0;
    // Another hero follows, or the player leaves the tab.
    virtual void LeaveHero() {}

    const std::string& heroId() const { return m_heroId; }
    // Nothing before the first one, and when the player has lost him meanwhile.
    HeroModel* hero() const;

  private:
    std::string m_heroId;
};

}  // namespace game
