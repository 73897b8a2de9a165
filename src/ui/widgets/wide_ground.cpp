#include <algorithm>

#include "engine/scene/component_type.h"
#include "engine/scene/node.h"
#include "ui/base_component.h"
#include "ui/screen_util.h"

namespace game {

// Scenery and sheets are as wide as a tablet. On a folding phone, which is wider still, this one is stretched
// to both sides, where a strip of the page's ground would show.
class WideGround : public BaseComponent {
  public:
    void OnActivate() override { Reach(); }
    void OnLateFrame() override { Reach(); }

  private:
    void Reach() {
        constexpr float SCREEN_HEIGHT = 1334, TABLET_WIDTH = 1000;
        const float stretch = std::max(SCREEN_HEIGHT / ScreenUtil::Aspect() / TABLET_WIDTH, 1.0f);
        if (stretch == m_stretch) return;
        const engine::Vec2 scale = GetNode().GetScale();
        GetNode().SetScale(engine::Vec2{scale.x * stretch / m_stretch, scale.y});
        m_stretch = stretch;
    }

    float m_stretch = 1;
};

static const engine::RegisterComponent s_ground = engine::ComponentFields<WideGround>("WideGround");

}  // namespace game
