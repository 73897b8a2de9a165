#pragma once
#include <functional>

#include "engine/scene/routine.h"
#include "ui/collection/collection_view.h"

namespace game {

// Cells of one kind, side by side and one row below the other, as in every bag. The view that has them keeps
// one of these. It lies on the list's own node, or above one that is named "CollectionView", such as
// <Place template="ScrollList" name="CollectionView" …/>:
//
//   CellGrid m_cells{{.cell = "GearBackpackItemCellView", .size = {122, 122}, .space = {40, 28}},
//                    CellGrid::FillWith<GearBackpackItemCellView>([this](auto& cell, int item) { … })};
//
//   Run(m_cells.Show(GetNode(), int(m_pieces.size())));      after each change
class CellGrid : public ICollectionViewDataSource, public ICollectionViewDelegateFlowLayout {
  public:
    struct Look {
        const char* cell;          // its template
        engine::Vec2 size;         // without a width, each is as wide as the list
        engine::Vec2 space;        // between two cells of a row, and between two rows
        SectionMargins margins{};  // around all of them
        const char* bundle = "ab_ui.ab";
    };
    using Fill = std::function<void(CollectionViewCell& cell, int item)>;

    CellGrid(const Look& look, Fill fill) : m_look(look), m_fill(std::move(fill)) {}
    template <class Cell, class FillCell>
    static Fill FillWith(FillCell fill) {
        return [fill](CollectionViewCell& cell, int item) {
            if (auto* own = dynamic_cast<Cell*>(&cell)) fill(*own, item);
        };
    }

    // Shows so many cells with the next frame: a list that has just been made has no size before.
    engine::Routine Show(engine::Node& view, int count);

    int NumberOfSections(CollectionView&) override { return 1; }
    int NumberOfItemsInSection(int, CollectionView&) override { return m_count; }
    CollectionViewCell* CellForItemAtIndexPath(IndexPath path, CollectionView& list) override;
    engine::Vec2 SizeForItemAtIndexPath(CollectionView& list, CollectionViewLayout&, IndexPath) override;
    SectionMargins InsetForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return m_look.margins;
    }
    float MinimumLineSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return m_look.space.y;
    }
    float MinimumInteritemSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return m_look.space.x;
    }

  private:
    CollectionView* FindList(engine::Node& view);

    const Look m_look;
    const Fill m_fill;
    int m_count = 0;
    engine::Ref<CollectionView> m_list;
};

}  // namespace game
