#include "engine/scene/component.h"
#include "engine/scene/component_type.h"
#include "engine/scene/node.h"
#include "engine/scene/tween.h"

namespace game {

// Makes its node hop twice, rest a second, and hop again: here is something to touch.
class IconUpMove : public engine::Component {
  public:
    void OnActivate() override {
        engine::Node& node = GetNode();
        m_oldY = node.GetLocalPosition().y;
        const auto move = [&](float y) {
            return engine::Tween::MoveLocal(node, {node.GetLocalPosition().x, y}, 0.15f)
                .With(engine::Ease::Linear);
        };
        m_sequence = engine::Tween::Delay(1)
                         .Then(move(m_oldY + HEIGHT))
                         .Then(move(m_oldY))
                         .Then(move(m_oldY + HEIGHT))
                         .Then(move(m_oldY))
                         .Loop()
                         .Play();
    }
    void OnDeactivate() override {
        m_sequence.Stop();
        GetNode().SetLocalPosition({GetNode().GetLocalPosition().x, m_oldY});
    }

  private:
    static constexpr float HEIGHT = 10;

    engine::TweenHandle m_sequence;
    float m_oldY = 0;
};

static const engine::RegisterComponent s_iconUpMove = engine::ComponentFields<IconUpMove>("IconUpMove");

}  // namespace game
