#pragma once
#include <deque>
#include <memory>

#include "engine/base/geometry.h"
#include "engine/figure/figure.h"
#include "ui/base_component.h"

namespace engine {
class CanvasFigure;
class Template;
}  // namespace engine

namespace game {

// Shows a small ripple where the player touches the screen, above all pages, so that every tap is answered.
// Its node carries the canvas that the ripples are seen on.
class AppContextTouchHandler : public BaseComponent {
  public:
    static constexpr size_t POOL_MAX_CAPCITY = 5;
    static constexpr float ANIM_PLAY_INTERVAL = 0.2f;  // seconds, at least, between two ripples

    // For whoever reports touches himself.
    void TouchBegin(engine::Vec2 screenPosition);
    void TouchEnd() { m_clickEnd = true; }

    size_t CountPlaying() const { return m_clickAnimPlayList.size(); }

    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;

  private:
    using Anim = engine::Ref<engine::CanvasFigure>;
    Anim CreateClickAnim();
    Anim GetClickAnim();
    void PutClickAnim(Anim anim);
    void PlayClickAnim(engine::Vec2 screenPosition);
    engine::Vec2 GetTargetPos(engine::Vec2 screenPosition) const;
    void PutFinishedAnims();

    std::shared_ptr<const engine::Template> m_clickAnimTemplate;
    std::deque<Anim> m_clickAnimPool;  // idle, the longest idle first
    std::deque<std::pair<Anim, engine::PlayedAnimation>> m_clickAnimPlayList;
    bool m_clickEnd = true;
    bool m_animCoolingdown = false;
    float m_animTimer = 0;
};

}  // namespace game
