#include "ui/widgets/value_change.h"

#include "app/percentage_custom_format.h"
#include "engine/scene/component_type.h"
#include "engine/scene/node.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/text.h"

namespace game {
namespace {

constexpr engine::Color GAIN{0x9b, 0xf0, 0x3c, 255}, LOSS{0xff, 0x9f, 0x7a, 255};
constexpr float CHANGE_SECONDS = 1.1f, HEIGHT = 6;

engine::Text* FindText(const engine::Node& node) {
    auto* text = node.Get<engine::Text>();
    return text ? text : node.Find<engine::Text>("Text");
}

}  // namespace

void ValueChange::OnCreate() { m_place = GetNode().GetAnchoredPosition(); }

void ValueChange::OnDeactivate() {
    m_way.Complete();
    m_owner.clear();
}

void ValueChange::Follow(const std::string& owner, CustomDouble value, int showType) {
    const bool isSame = !owner.empty() && owner == m_owner;
    if (!isSame || m_way.IsDone()) m_since = isSame ? m_value : value;
    if (!isSame) m_way.Complete();
    const bool hasChanged = isSame && value != m_value;
    m_owner = owner;
    m_value = value;
    if (!hasChanged) return;
    const bool isGain = value > m_since;
    // What is too small to be seen in the value isn't told either.
    const std::string text =
        Util::GetAttributeShowString(isGain ? value - m_since : m_since - value, showType == 1 ? 1 : 2);
    if (text.find_first_not_of("0.%") == std::string::npos) return;
    if (auto* shown = FindText(GetNode())) shown->SetColor(isGain ? GAIN : LOSS);
    Rise((isGain ? "+" : "-") + text);
}

void ValueChange::Rise(const std::string& text) {
    auto* shown = FindText(GetNode());
    auto* group = GetNode().Get<engine::CanvasGroup>();
    if (!shown || !group) return;
    shown->SetText(text);
    m_way.Stop();
    GetNode().SetAnchoredPosition(m_place - engine::Vec2{0, HEIGHT});
    group->SetAlpha(1);
    m_way = engine::Tween::MoveY(GetNode(), m_place.y, CHANGE_SECONDS)
                .With(engine::Ease::OutCubic)
                .Together(engine::TweenAlpha(*group, 0, CHANGE_SECONDS).With(engine::Ease::InCubic))
                .Play();
}

static const engine::RegisterComponent s_valueChange = engine::ComponentFields<ValueChange>("ValueChange");

}  // namespace game
