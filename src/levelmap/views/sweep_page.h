#pragma once
#include <cstdint>
#include <vector>

#include "levelmap/stage_battles.h"
#include "ui/base_page.h"
#include "ui/collection/collection_view.h"

namespace game {

class Message;

// Wins a stage again without a battle: once, or as often as stamina and the day allow. Each victory is a row
// with what it has brought, the newest on top.
class SweepPage : public BaseClosablePage,
                  public ICollectionViewDataSource,
                  public ICollectionViewDelegateFlowLayout {
  public:
    std::string GetPagePath() const override;
    // "StageID"
    void SetParams(const UiParams& uiParams) override;
    void OnActivate() override;
    void ClosePage() override;
    ButtonCom* closeButton() override;

    int NumberOfSections(CollectionView&) override { return 1; }
    int NumberOfItemsInSection(int, CollectionView&) override { return int(m_results.size()); }
    CollectionViewCell* CellForItemAtIndexPath(IndexPath path, CollectionView& list) override;
    engine::Vec2 SizeForItemAtIndexPath(CollectionView& list, CollectionViewLayout&, IndexPath) override;
    float MinimumLineSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override;

  private:
    void UpdateContents();
    CollectionView* GetList();
    void Sweep(bool all);
    void OnSwept(const StageBattles::Results& results);
    void OnChanged(Message&) { UpdateContents(); }

    int32_t m_stageId = 0;
    StageBattles::Results m_results;  // the newest first
    engine::Ref<CollectionView> m_list;
};

}  // namespace game
