#pragma once
#include <cstdint>

#include "ui/collection/collection_view.h"

namespace game {

// A skin of a chest, to be tried on. A tap tells everybody which one it is.
class SkinDressingItemCellView : public CollectionViewCell {
  public:
    void UpdateCellView(int32_t skinId);
    // Marks the one that is tried on; 0 for none.
    void UpdateSelector(int32_t selectedId);

  private:
    int32_t m_skinId = 0;
};

}  // namespace game
