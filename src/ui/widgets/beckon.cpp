#include "engine/scene/component_type.h"
#include "engine/scene/node.h"
#include "engine/scene/tween.h"
#include "ui/base_component.h"

namespace game {

// Draws the eye to what waits for the player: every few seconds it shakes with impatience.
class Beckon : public BaseComponent {
  public:
    float pause = 1.6f;  // seconds

    void OnActivate() override {
        engine::Node& node = GetNode();
        m_size = node.GetScale();
        m_shake = engine::Tween::Delay(pause)
                      .Then(engine::Tween::PunchScale(node, m_size * SWELL, SECONDS, SHAKES))
                      .Then(engine::Tween::PunchRotation(node, DEGREES, SECONDS, SHAKES))
                      .Loop()
                      .Play();
    }
    void OnDeactivate() override {
        m_shake.Stop();
        GetNode().SetScale(m_size);
        GetNode().SetRotation(0);
    }

  private:
    static constexpr float SWELL = 0.14f, DEGREES = 9, SECONDS = 0.7f;
    static constexpr int SHAKES = 4;

    engine::Vec2 m_size;
    engine::TweenHandle m_shake;
};

static const engine::RegisterComponent s_beckon =
    engine::ComponentFields<Beckon>("Beckon").Field("pause", &Beckon::pause);

}  // namespace game
