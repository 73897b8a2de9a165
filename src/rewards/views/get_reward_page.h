#pragma once
#include <vector>

#include "player/reward.h"
#include "ui/base_page.h"
#include "ui/collection/collection_view.h"
#include "ui/icons/item_icon_view.h"

namespace game {

struct RewardLineCellViewModel {
    std::vector<ItemIconViewModel> ViewModels;
};

// Lists what the player has just been given, five a row. It pays nothing: whoever opens it has done so.
class GetRewardPage : public BaseClosablePage,
                      public ICollectionViewDataSource,
                      public ICollectionViewDelegateFlowLayout {
  public:
    static constexpr int ROW_ITEM_COUNT = 5;

    static void Open(std::vector<CommonItemModel> rewards);

    std::string GetPagePath() const override;
    // "Rewards", a std::vector<CommonItemModel>.
    void SetParams(const UiParams& uiParams) override;
    ButtonCom* closeButton() override;

    void OnActivate() override;
    // Currencies fly to their balances.
    void ClosePage() override;

    int NumberOfSections(CollectionView&) override { return 1; }
    int NumberOfItemsInSection(int, CollectionView&) override { return int(m_viewModels.size()); }
    CollectionViewCell* CellForItemAtIndexPath(IndexPath path, CollectionView& list) override;
    engine::Vec2 SizeForItemAtIndexPath(CollectionView&, CollectionViewLayout&, IndexPath) override;
    float MinimumLineSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override;

  private:
    void UpdateContents(const std::vector<CommonItemModel>& rewards);
    void FitFrame();
    engine::Routine Reload();
    CollectionView* GetList();

    std::vector<RewardLineCellViewModel> m_viewModels;  // one for each row
    engine::Ref<CollectionView> m_list;
    float m_highestFrame = 0;
};

}  // namespace game
