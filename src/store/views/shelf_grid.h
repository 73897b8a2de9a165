#pragma once
#include "ui/collection/cell_grid.h"

namespace game {

// The goods of a shop, up to three in a row. They share the room that the shelf has: each row is filled from
// side to side, and on tall phones the cells are higher.
class ShelfGrid : public CellGrid {
  public:
    ShelfGrid(const char* cell, Fill fill);
    engine::Vec2 SizeForItemAtIndexPath(CollectionView& list, CollectionViewLayout&, IndexPath path) override;

    static int CountRows(int count);
    static int CountInRowOf(int item, int count);
};

}  // namespace game
