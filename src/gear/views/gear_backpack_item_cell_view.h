#pragma once
#include <functional>
#include <memory>

#include "ui/collection/collection_view.h"

namespace game {

struct GearModel;

struct GearBackpackItemCellViewModel {
    std::shared_ptr<GearModel> gear;  // nothing in a free place
    bool isSelected = false;
    bool isSelling = false;  // then what isn't selected is darker
    std::function<void()> clickedAction;
};

// A place of the gear bag: a piece, or room for one.
class GearBackpackItemCellView : public CollectionViewCell {
  public:
    void UpdateContent(const GearBackpackItemCellViewModel& model);
};

}  // namespace game
