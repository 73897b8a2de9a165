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
    void OnDeactivate() override;
    void OnStart() override;

  private:
    HomeBottomContentView* GetBar();
    void Select(ViewItemType type);

    void OnHomeUIButtonClicked();
    void OnHeroButtonClicked();
    void OnPetButtonClicked();
    void OnAdventureButtonClicked();
    void EnterFrom(ViewItemType type);

    void ChangeItemBarOpenState(bool active);
    void OnClickedOtherButton();

    void MoveAside(float x);
    void OnFightPrepare(Message& message);
    void OnFightComplete(Message& message);
    void OnLevelMapClicked(Message& message);
    void OnHomeMapClicked(Message& message);
    void OnHomeMapClosed(Message& message);
    void OnBackToMap(Message& message);
    void OnFunctionChanged(Message&) { UpdateFunctionOpenButton(); }
    void OnOpenHeroPage(Message&) { OnHeroButtonClicked(); }
    void OnOpenPetPage(Message&) { OnPetButtonClicked(); }

    ViewItemType specialViewType = ViewItemType::Home;  // the map that he is on
};

}  // namespace game
