#pragma once
#include "engine/scene/tween.h"
#include "ui/base_view.h"

namespace game {

// A cloud that drifts over the home map, again and again from the same side.
class HomeMapCloudAnimation : public BaseView {
  public:
    float beginPositionX = 0;
    float endPositionX = 0;
    float playSeconds = 1;

    void Play();
    void Pause();

  private:
    engine::TweenHandle m_tween;
    bool m_isStarted = false;
};

}  // namespace game
