#pragma once
#include <functional>
#include <memory>

#include "ui/collection/cell_grid.h"

namespace game {

struct RuneModel;

struct RunePackageItemCellViewModel {
    std::shared_ptr<RuneModel> rune;  // nothing in a free place
    bool selected = false;            // it is the one that is looked at
    bool rightCheck = false;          // it is worn, or chosen to be melted down
    bool isMaterial = false;          // it lies among those to choose from, not in the bag
    bool isNamedWhileHeld = false;
    std::function<void()> clickEvent = {};
};

// A rune in a grid, or room for one: in the bag, and wherever runes are chosen.
class RunePackageItemCellView : public CollectionViewCell {
  public:
    void UpdateContent(const RunePackageItemCellViewModel& model);
};

// How they stand everywhere.
inline constexpr CellGrid::Look RUNE_GRID{.cell = "RunePackageItemCellView",
                                          .size = {120, 120},
                                          .space = {20, 20},
                                          .margins = {.left = 20, .right = 20, .top = 20, .bottom = 20}};

}  // namespace game
