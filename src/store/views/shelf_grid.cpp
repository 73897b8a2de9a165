#include "store/views/shelf_grid.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/node.h"

namespace game {
namespace {

constexpr int MOST_IN_ROW = 3;
constexpr int SPACE = 14;
constexpr float LEAST_HEIGHT = 336, MOST_HEIGHT = 440;

}  // namespace

ShelfGrid::ShelfGrid(const char* cell, Fill fill)
    : CellGrid({.cell = cell, .size = {}, .space = {SPACE, SPACE}, .margins = {.bottom = SPACE}},
               std::move(fill)) {}

int ShelfGrid::CountRows(int count) { return (count + MOST_IN_ROW - 1) / MOST_IN_ROW; }

// The first rows take what doesn't fill all of them alike: five things are three and two.
int ShelfGrid::CountInRowOf(int item, int count) {
    const int rows = CountRows(count);
    if (rows == 0) return 0;
    const int least = count / rows, longerRows = count % rows;
    return item < longerRows * (least + 1) ? least + 1 : least;
}

engine::Vec2 ShelfGrid::SizeForItemAtIndexPath(CollectionView& list, CollectionViewLayout&, IndexPath path) {
    const int count = NumberOfItemsInSection(0, list);
    const engine::Vec2 shelf = list.GetNode().GetSize();
    const auto share = [](float room, int parts) {
        return std::floor((room + float(SPACE)) / float(parts)) - float(SPACE);
    };
    return {share(shelf.x, CountInRowOf(path.row, count)),
            std::clamp(share(shelf.y - float(SPACE), CountRows(count)), LEAST_HEIGHT, MOST_HEIGHT)};
}

}  // namespace game
