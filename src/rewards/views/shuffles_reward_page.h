#pragma once
#include <memory>
#include <vector>

#include "engine/base/geometry.h"
#include "rewards/card_chest.h"
#include "ui/base_page.h"

namespace game {

class ShufflesCard;

// Opens the chest of a step phase. A single reward comes out by itself; several are shown, turned over and
// shuffled, and the player chooses.
class ShufflesRewardPage : public BasePage {
  public:
    static void Open(ShufflesRewardModel model);

    std::string GetPagePath() const override;
    // "ViewModel", a std::shared_ptr<CardChest>.
    void SetParams(const UiParams& uiParams) override;
    void OnActivate() override;
    void OnStart() override;

    void ClosePage();

  private:
    void UpdateContents();
    void ShowCards();
    void ShowCenterIcon();
    void ShowGetButton();
    void UpdateSkipButton();

    engine::Routine ShowAward();
    void OnAwardAnimationComplete();
    engine::Routine FlipCards();
    engine::Routine ShuffleCards();
    engine::Routine MoveCard(int card, engine::Vec2 slot);

    void OnCardClicked(int card);
    void ShowConfirmAlert(int card, int price);
    void Claim(int card);
    void OnGetButtonClicked();
    void OnSkipButtonClicked();

    // What he has won goes to his balances.
    void LetRewardsFly();
    bool IsSkipping() const;
    std::vector<ShufflesCard*> GetCards();

    std::shared_ptr<CardChest> m_chest;
    bool m_isAnimationFinished = false;
    bool m_isClaiming = false;  // the server is being asked for a card
};

}  // namespace game
