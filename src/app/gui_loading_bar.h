#pragma once
#include "engine/draw/sprite.h"
#include "engine/ui/graphic.h"

namespace game {

// A bar that runs and runs near the screen's upper left corner, for waits of unknown length.
class GUILoadingBar : public engine::Graphic {
  public:
    static constexpr float loadBarSpeed = 0.25f;  // rounds a second

    engine::SpriteRef loadBarTexture;

    float GetProgress() const { return m_loadBarProgress; }

    void OnFrame() override;
    void OnDraw(engine::DrawContext& context) override;

  private:
    float m_loadBarProgress = 0;  // of a round, from 0 up to but without 1
};

}  // namespace game
