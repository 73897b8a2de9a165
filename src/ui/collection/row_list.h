#pragma once
#include "ui/collection/cell_grid.h"

namespace game {

// Rows of one kind, one below the other, as most lists are:
//
//   RowList m_rows{{.cell = "QuestItemCellView", .height = 176, .space = 12},
//                  RowList::FillWith<QuestItemCellView>([this](auto& cell, int row) { … })};
class RowList : public CellGrid {
  public:
    struct Look {
        const char* cell;  // its template, in the bundle "ab_ui.ab"
        float height;
        float space;            // between two rows
        float firstHeight = 0;  // of the first row, if it is another one
    };

    RowList(const Look& look, Fill fill)
        : CellGrid({.cell = look.cell, .size = {0, look.height}, .space = {0, look.space}}, std::move(fill)),
          m_firstHeight(look.firstHeight) {}

    engine::Vec2 SizeForItemAtIndexPath(CollectionView& list, CollectionViewLayout& layout,
                                        IndexPath path) override {
        engine::Vec2 size = CellGrid::SizeForItemAtIndexPath(list, layout, path);
        if (path.row == 0 && m_firstHeight > 0) size.y = m_firstHeight;
        return size;
    }

  private:
    const float m_firstHeight;
};

}  // namespace game
