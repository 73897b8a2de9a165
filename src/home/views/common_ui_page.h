#pragma once
#include "assets/view_item_type.h"
#include "ui/base_page.h"

namespace game {

class HomeBottomContentView;
class Message;

// The bar at the bottom of both maps, and of the pages that open it again above themselves: quests, heroes,
// the two maps, pets. It stays from the login on, and changes from one map to the other.
class CommonUIPage : public BasePage {
  public:
    std::string GetPagePath() const override;

    void OnBottomViewClicked(ViewItemType type);
    void UpdateFunctionOpenButton();

    void OnActivate() override;
    void OnStart() override;
    void UpdateMe() override;

  private:
    HomeBottomContentView* GetBar();
    static ViewItemType GetShownMap();

    void OnHomeUIButtonClicked();
    void OnHeroButtonClicked();
    void OnPetButtonClicked();
    void OnAdventureButtonClicked();

    void ChangeItemBarOpenState(bool active);
    void OnClickedOtherButton();

    void MoveAside(float x);
    void OnFightPrepare(Message& message);
    void OnFightComplete(Message& message);
    void OnHomeMapClicked(Message& message);

    ViewItemType m_selected = ViewItemType::Home;  // whose button is lit
};

}  // namespace game
