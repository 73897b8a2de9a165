#include "engine/scene/component_type.h"
#include "engine/scene/node.h"
#include "engine/scene/tween.h"
#include "engine/ui/canvas_group.h"
#include "ui/base_component.h"

namespace game {

// How a part of a page comes in whenever it is shown: alerts pop, sheets and large panels rise, a header
// drops. It ends where the template puts the part. Several with growing delays come one after the other.
class Entrance : public BaseComponent {
  public:
    enum class Way { Fade, Pop, Rise, Drop };

    Way way = Way::Fade;
    float after = 0;  // seconds

    void OnActivate() override {
        engine::Node& node = GetNode();
        auto* group = node.GetOrAdd<engine::CanvasGroup>();
        group->SetAlpha(0);
        m_fade = engine::TweenAlpha(*group, 1, FADE_SECONDS).After(after).Play();
        if (way == Way::Pop) {
            node.SetScale(0.8f);
            m_move = engine::Tween::Scale(node, 1, SECONDS).With(engine::Ease::OutBack).After(after).Play();
        }
        if (way == Way::Rise || way == Way::Drop) {
            Shift(way == Way::Rise ? -DISTANCE : DISTANCE);
            m_move = engine::Tween::Change<float>(
                         *this, [this] { return m_shift; }, [this](float shift) { Shift(shift); }, 0, SECONDS)
                         .With(engine::Ease::OutCubic)
                         .After(after)
                         .Play();
        }
    }
    // Whoever hides a part on its way in finds it in its place when it comes again.
    void OnDeactivate() override {
        m_fade.Complete();
        m_move.Complete();
    }

  private:
    static constexpr float FADE_SECONDS = 0.12f, SECONDS = 0.22f;
    static constexpr float DISTANCE = 160;

    // Up from its place, wherever the page has put it by now.
    void Shift(float shift) {
        engine::Node& node = GetNode();
        node.SetAnchoredPosition(node.GetAnchoredPosition() + engine::Vec2{0, shift - m_shift});
        m_shift = shift;
    }

    float m_shift = 0;
    engine::TweenHandle m_fade, m_move;
};

static const engine::RegisterComponent s_entrance = engine::ComponentFields<Entrance>("Entrance")
                                                        .Field("way", &Entrance::way,
                                                               {{"fade", Entrance::Way::Fade},
                                                                {"pop", Entrance::Way::Pop},
                                                                {"rise", Entrance::Way::Rise},
                                                                {"drop", Entrance::Way::Drop}})
                                                        .Field("after", &Entrance::after);

}  // namespace game
