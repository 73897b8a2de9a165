#pragma once
#include <cstdint>
#include <string>

#include "player/currency_price_model.h"
#include "ui/base_page.h"
#include "ui/icons/items_layout_view_model.h"

namespace game {

struct OpenRewardViewModel {
    ItemsLayoutWithNameViewModel layoutModel;
    bool showRefresh = false;
    CurrencyPriceModel refreshPrice;
    std::string openChestName;  // such as "chest_A"
    bool showChest = false;     // else the items rise into place
};

// Shows one thing that the player has just won or bought, with its name. It pays nothing: whoever opens it
// has done so.
class OpenRewardPage : public BasePage {
  public:
    // Out of a chest.
    static void OpenReward_PetFragment(int32_t petId, CustomDouble petCount);
    // Any reward; its type is a RewardTypeIdentifies. It flies to the vanish point in the end, if there is
    // one.
    static void OpenReward_Common(int32_t awardType, int32_t awardId, CustomDouble awardCount,
                                  engine::Node* vanishPoint);

    std::string GetPagePath() const override;
    // "ViewModel", a std::shared_ptr<OpenRewardViewModel>, and perhaps "VanishPoint", an
    // engine::Ref<engine::Node>.
    void SetParams(const UiParams& uiParams) override;
    void OnActivate() override;

  private:
    void UpdateContents();
    bool WelcomeHero();
    void ShowItems();
    void RaiseItems();
    void OnGetButtonClicked();
    engine::Routine PlayCollectAnimation();
    void OnClickedClose();

    std::shared_ptr<OpenRewardViewModel> m_viewModel;
    engine::Ref<engine::Node> m_vanishPoint;
};

}  // namespace game
