#pragma once
#include <vector>

#include "engine/scene/component.h"

namespace engine {
class Image;
}

namespace game {

// A row of stars in the middle of its rectangle. When there are too many for its width, they become smaller.
class StarRow : public engine::Component {
  public:
    void SetStarSize(float starSize) { m_starSize = starSize; }
    void SetCount(int count);
    int GetCount() const { return m_count; }

  private:
    engine::Image* AddStar();

    std::vector<engine::Ref<engine::Image>> m_stars;  // those that aren't needed now are switched off
    float m_starSize = 0;
    int m_count = 0;
};

}  // namespace game
