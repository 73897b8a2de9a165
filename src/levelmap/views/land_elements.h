#pragma once
#include <cstdint>

#include "ui/base_view.h"

namespace game {

// What comes back to a land as the player wins its stages: people, animals, lights along the path.
class LandElements : public BaseView {
  public:
    void UpdateContent(int32_t stageGroupId);

  private:
    int32_t m_stageGroupId = 0;
};

}  // namespace game
