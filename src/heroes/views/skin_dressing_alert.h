#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "ui/alerts/base_alert_component.h"
#include "ui/collection/collection_view.h"

namespace Torvane::Game {
class PBServerPurchaseSkinChestModel;
}

namespace game {

class Message;

// Lets the player try on what a chest of skins may hold, before he buys it.
class SkinDressingAlertCom : public BaseAlertComponent,
                             public ICollectionViewDataSource,
                             public ICollectionViewDelegateFlowLayout {
  public:
    // What the offer names but the tables don't know is left out.
    static void OpenAlert(const Torvane::Game::PBServerPurchaseSkinChestModel& chest);

    void OnActivate() override;
    void UpdateContents() override;

    int NumberOfSections(CollectionView&) override { return 1; }
    int NumberOfItemsInSection(int, CollectionView&) override { return int(m_skins.size()); }
    CollectionViewCell* CellForItemAtIndexPath(IndexPath path, CollectionView& list) override;
    engine::Vec2 SizeForItemAtIndexPath(CollectionView&, CollectionViewLayout&, IndexPath) override {
        return {128, 128};
    }
    SectionMargins InsetForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return {.left = 10, .top = 10, .bottom = 10};
    }
    float MinimumLineSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return 24;
    }
    float MinimumInteritemSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return 24;
    }

  private:
    void ShowRareSkin(int32_t skinId);
    void RefreshDescriptionBlock();
    void RefreshSelection();
    void OnSelected(Message& message);
    CollectionView* GetList();

    std::vector<int32_t> m_skins;  // the ordinary ones
    int32_t m_selected = 0;        // 0 for none
    engine::Ref<CollectionView> m_list;
};

}  // namespace game
