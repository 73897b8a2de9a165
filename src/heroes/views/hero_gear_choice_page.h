#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "heroes/views/level_report.h"
#include "ui/base_page.h"
#include "ui/collection/collection_view.h"

namespace game {

struct GearModel;
struct HeroModel;
class Message;

// The gear that fits one of a hero's six places, and what the player can do with it. The list stays as it was
// when the page opened, whatever he puts on or takes off.
class HeroGearChoicePage : public BaseClosablePage,
                           public ICollectionViewDataSource,
                           public ICollectionViewDelegateFlowLayout {
  public:
    // False when he has nothing for that place: a toast says so, and no page opens.
    static bool OpenSettingPage(int32_t location, const std::string& heroUuid);

    HeroGearChoicePage();
    std::string GetPagePath() const override;
    void SetParams(const UiParams& uiParams) override;
    void ClosePage() override;

    void OnActivate() override;
    void OnStart() override;
    void OnDeactivate() override;

    int NumberOfSections(CollectionView&) override { return 1; }
    int NumberOfItemsInSection(int, CollectionView&) override { return int(m_allowedGearModels.size()); }
    CollectionViewCell* CellForItemAtIndexPath(IndexPath path, CollectionView& list) override;
    engine::Vec2 SizeForItemAtIndexPath(CollectionView&, CollectionViewLayout&, IndexPath) override {
        return {120, 120};
    }
    SectionMargins InsetForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return {.left = 20, .right = 20, .top = 14, .bottom = 14};
    }
    float MinimumLineSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return 40;
    }
    float MinimumInteritemSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return 40;
    }

  private:
    using Piece = std::shared_ptr<GearModel>;

    HeroModel* hero() const;
    Piece GetChosen() const;
    CollectionView* GetList();
    void UpdateContents();
    void AskForStar(const Piece& gear);

    void OnReloadContent(Message&) { UpdateContents(); }
    void OnStarred(Message& message);
    void OnPackFulled(Message& message);
    void OnSlotClicked(Message& message);
    void OnDressupGear(Message& message);
    void OnTakeoffClicked(Message& message);
    void OnDetailClicked(Message& message);
    void OnGearUpgradeClicked(Message& message);

    std::string m_heroId;
    int32_t m_locationIndex = 0;  // from 1
    int32_t m_selectCellIndex = 0;
    std::vector<Piece> m_allowedGearModels;
    LevelReport m_report;
    engine::Ref<CollectionView> m_list;
};

}  // namespace game
