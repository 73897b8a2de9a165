#pragma once
#include <string>

#include "battle/battle_type.h"
#include "ui/base_page.h"

namespace game {

class TabBar;
class TabBarItem;

// What the pages have in common on which the player puts his heroes and his pets in their places: a tab for
// each of them.
class TeamPage : public BaseClosablePage {
  public:
    void OnActivate() override;
    void OnStart() override;
    ButtonCom* closeButton() override;
    void ClosePage() override;

  protected:
    static constexpr const char* HEROES = "content/TabBarViewController/Contents/content_1";

    // Players without pets don't see that there are any.
    void ShowPets(BattleType battleType);

  private:
    void OnTabBarSelect(TabBar& bar, TabBarItem& item);
    void CloseSelectPage();
};

}  // namespace game
