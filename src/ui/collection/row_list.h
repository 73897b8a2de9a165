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
        float space;  // between two rows
    };

    RowList(const Look& look, Fill fill)
        : CellGrid({.cell = look.cell, .size = {0, look.height}, .space = {0, look.space}}, std::move(fill)) {
    }
};

}  // namespace game
