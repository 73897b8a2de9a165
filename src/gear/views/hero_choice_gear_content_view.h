#pragma once
#include <memory>

#include "ui/base_view.h"
#include "ui/buttons/price_button.h"

namespace game {

class Message;
struct GearModel;

// What makes a piece better next: a level, or at its highest one a star.
struct GearUpgradeOffer {
    bool isStar = false;
    PriceButtonModel button;
};
GearUpgradeOffer GetGearUpgradeOffer(const GearModel& gear);

// What the player sees of the piece that he has chosen for a hero's place, and what he can do with it: wear
// it, wear it instead of another one, which it is compared with, take it off or make it better. The page that
// this lies on does what the buttons tell.
class HeroChoiceGearContentView : public BaseView {
  public:
    using Piece = std::shared_ptr<GearModel>;

    // In an empty place nothing is worn.
    void UpdateContents(const Piece& gearModel, const Piece& dressedGearModel);

    void OnActivate() override;

  private:
    void ShowProfiles(const Piece& first, const Piece& second, bool showMaxLevel);
    void RefreshUpgradeButton(const Piece& gear);
    void Upgrade(const Piece& gear, const GearUpgradeOffer& offer);
    void RunAnimation();

    Piece m_choiceModel;
};

}  // namespace game
