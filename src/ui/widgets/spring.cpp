#include "ui/widgets/spring.h"

#include <algorithm>

#include "engine/scene/node.h"
#include "engine/scene/tween.h"
#include "ui/base_component.h"
#include "ui/buttons/common_button.h"

namespace game {
namespace {

constexpr float SPRING_SECONDS = 0.2f;
constexpr float DEPTH = 16, DEEPEST = 0.1f;  // in units; as a share of the size
constexpr float WIDEST = 720, HIGHEST = 400;
constexpr float SWOLLEN = 1.3f;

// Stays with the thing, so that it has its own size again whenever it is shown anew.
class Spring : public BaseComponent {
  public:
    // Whatever somebody else has made larger or smaller keeps still.
    void Play(float from) {
        if (m_scale.IsDone() && !HasSize(1)) return;
        m_scale.Stop();
        m_share = from;
        GetNode().SetScale(m_share);
        m_scale =
            engine::Tween::Change<float>(
                *this, [this] { return m_share; }, [this](float share) { Show(share); }, 1, SPRING_SECONDS)
                .With(engine::Ease::OutBack)
                .Play();
    }

    void OnDeactivate() override { m_scale.Complete(); }

  private:
    // Who gives the thing another size in the meantime has the last word.
    void Show(float share) {
        if (!HasSize(m_share)) return;
        m_share = share;
        GetNode().SetScale(share);
    }

    // Nearly: a cell that its list puts away for a moment is a hair's breadth off afterwards.
    bool HasSize(float share) const {
        return (GetNode().GetScale() - engine::Vec2{share, share}).Length() < 0.001f;
    }

    float m_share = 1;
    engine::TweenHandle m_scale;
};

}  // namespace

void SpringFromTap(engine::Node& node) {
    // The words of a common button lie beside its ground.
    engine::Node* parent = node.GetParent();
    engine::Node& whole = parent && parent->Get<CommonButton>() ? *parent : node;
    const engine::Vec2 size = whole.HasRect() ? whole.GetSize() : engine::Vec2{};
    if (size.x > WIDEST || size.y > HIGHEST) return;
    whole.GetOrAdd<Spring>()->Play(1 - std::min(DEEPEST, DEPTH / std::max(size.x, 1.0f)));
}

void SpringFromChange(engine::Node& node) { node.GetOrAdd<Spring>()->Play(SWOLLEN); }

}  // namespace game
