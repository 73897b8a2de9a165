#pragma once
#include <functional>

#include "engine/scene/routine.h"
#include "ui/collection/collection_view.h"

namespace game {

// Rows of one kind, one below the other, as most lists are. The view that has them keeps one of these, and a
// node "CollectionView" with the list:
//
//   RowList m_rows{{.cell = "QuestItemCellView", .height = 176, .space = 12},
//                  RowList::FillWith<QuestItemCellView>([this](auto& cell, int row) { … })};
//
//   Run(m_rows.Show(GetNode(), int(m_quests.size())));      after each change
class RowList : public ICollectionViewDataSource, public ICollectionViewDelegateFlowLayout {
  public:
    struct Look {
        const char* cell;  // its template, in the bundle "ab_ui.ab"
        float height;
        float space;  // between two rows
    };
    using Fill = std::function<void(CollectionViewCell& cell, int row)>;

    RowList(const Look& look, Fill fill) : m_look(look), m_fill(std::move(fill)) {}
    template <class Cell, class FillCell>
    static Fill FillWith(FillCell fill) {
        return [fill](CollectionViewCell& cell, int row) {
            if (auto* own = dynamic_cast<Cell*>(&cell)) fill(*own, row);
        };
    }

    // Shows so many rows with the next frame: a list that has just been made has no size before.
    engine::Routine Show(engine::Node& view, int count);

    int NumberOfSections(CollectionView&) override { return 1; }
    int NumberOfItemsInSection(int, CollectionView&) override { return m_count; }
    CollectionViewCell* CellForItemAtIndexPath(IndexPath path, CollectionView& list) override;
    engine::Vec2 SizeForItemAtIndexPath(CollectionView& list, CollectionViewLayout&, IndexPath) override;
    float MinimumLineSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return m_look.space;
    }

  private:
    CollectionView* FindList(engine::Node& view);

    const Look m_look;
    const Fill m_fill;
    int m_count = 0;
    engine::Ref<CollectionView> m_list;
};

}  // namespace game
