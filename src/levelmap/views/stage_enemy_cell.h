#pragma once
#include <cstdint>

#include "ui/base_view.h"

namespace game {

// An enemy's face with his level. Elites and bosses have a frame of their own.
class StageEnemyCell : public BaseView {
  public:
    struct Model {
        int32_t monsterId = 0;
        int32_t level = 1;
        float side = 84;  // of the square that it fills
    };
    void UpdateContent(const Model& model);
};

}  // namespace game
