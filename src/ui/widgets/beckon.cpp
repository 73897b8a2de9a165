#include "ui/widgets/beckon.h"

#include "engine/scene/component_type.h"
#include "engine/scene/node.h"

namespace game {
namespace {

constexpr float SWELL = 0.14f, DEGREES = 9, SECONDS = 0.7f;
constexpr int SHAKES = 4;

}  // namespace

void Beckon::OnActivate() {
    engine::Node& node = GetNode();
    m_size = node.GetScale();
    m_shake = engine::Tween::Delay(pause)
                  .Then(engine::Tween::PunchScale(node, m_size * SWELL, SECONDS, SHAKES))
                  .Then(engine::Tween::PunchRotation(node, DEGREES, SECONDS, SHAKES))
                  .Loop()
                  .Play();
}

void Beckon::OnDeactivate() {
    m_shake.Stop();
    GetNode().SetScale(m_size);
    GetNode().SetRotation(0);
}

static const engine::RegisterComponent s_beckon =
    engine::ComponentFields<Beckon>("Beckon").Field("pause", &Beckon::pause);

}  // namespace game
