#pragma once
#include <memory>
#include <string>
#include <vector>

#include "player/currency_price_model.h"
#include "player/reward.h"
#include "rewards/box_type.h"
#include "ui/base_page.h"

namespace game {

// What one chest gives at once. An empty one shows nothing, pays nothing and marks nothing.
struct CollectRewardViewModel {
    bool showRefresh = false;
    CurrencyPriceModel refreshPrice;
    CurrencyPriceModel awards;    // what Get pays
    std::vector<Reward> rewards;  // what is shown
    BoxType boxType = BoxType::Yellow;
    int32_t lv = 0;    // the step phase that it is for
    std::string date;  // and its day; without one it is for none
};

// A chest whose rewards all come out together. They are the player's when he presses Get, and only then.
class CollectRewardPage : public BaseClosablePage {
  public:
    static void Open(CollectRewardViewModel viewModel);

    std::string GetPagePath() const override;
    // "ViewModel", a std::shared_ptr<CollectRewardViewModel>.
    void SetParams(const UiParams& uiParams) override;
    ButtonCom* closeButton() override;
    void OnActivate() override;

  private:
    void UpdateContents();
    void ShowRefresh();
    void OnGetButtonClicked();

    std::shared_ptr<CollectRewardViewModel> m_viewModel;
};

}  // namespace game
