/*
 * Lets numbers and words pop up over a fighter and vanish, and keeps their nodes for the next
 * blow. Play puts a component back to its first state, runs the Move of its kind, and calls back
 * when that has ended. The pool finds resting nodes by name: Take makes one if none is left, and
 * Despawn files it again.
 */
#include "battle/views/floating_components.h"

#include "app/custom_double.h"
#include "assets/asset_bundle_config_map.h"
#include "assets/packed_assets.h"
#include "battle/engine/commands/battle_commands.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/screen.h"
#include "engine/ui/text.h"

namespace game {
namespace {

using engine::Tween;
using engine::Vec2;

constexpr const char *NUMBER = "damageText", *GROUND = "background", *WORD = "Text";
constexpr float HEIGHT = 80;  // above the fighter's own place

// How far something reaches over the sides of the screen: a narrow one has no room beside the back row.
float GetOverhang(const engine::Node& node) {
    const engine::Rect rect = node.GetRect();
    const float left = engine::LocalToScreen(node, rect.Min()).x,
                right = engine::LocalToScreen(node, rect.Max()).x;
    if (right <= left) return 0;
    // Positive on the right, negative on the left: on a screen 700 wide, a node from 650 to 750
    // gives 50, and one from -30 to 70 gives -30. The result is in the node's own units: if 100 of
    // them cover 200 on the screen, 50 becomes 25.
    const float over = std::max(right - engine::Screen::GetSize().x, 0.0f) + std::min(left, 0.0f);
    return over * rect.width / (right - left);
}

}  // namespace

void FloatingComponent::UpdateContents(double amount, const std::string& desc) {
    SetText(NUMBER, amount < 0 ? "" : "-" + CustomDouble(amount).ToString());
    SetText(WORD, desc);
}

void FloatingComponent::Play(float height, std::function<void()> onGone) {
    StopRoutines();
    SetAlpha(1);
    m_height = HEIGHT + height;
    // The scale comes first, because a run that was cut short may have left another one and the
    // overhang would be measured with it. The node then goes to the middle, so that its old shift
    // does not count, and only after that inwards.
    GetNode().SetScale(1);
    GetNode().SetAnchoredPosition({0, m_height});
    GetNode().SetAnchoredPosition({-GetOverhang(GetNode()), m_height});
    Run(MoveAndTell(std::move(onGone)));
}

// Move may give up early when a part is missing; onGone is called even then, so its owner still
// hears of the end.
engine::Routine FloatingComponent::MoveAndTell(std::function<void()> onGone) {
    co_await Move();
    if (onGone) onGone();
}

void FloatingComponent::SetAlpha(float alpha) {
    if (auto* group = GetNode().Get<engine::CanvasGroup>()) group->SetAlpha(alpha);
}

engine::TweenHandle FloatingComponent::FadeAway(float seconds) {
    auto* group = GetNode().Get<engine::CanvasGroup>();
    return group ? engine::TweenAlpha(*group, 0, seconds).Play() : engine::TweenHandle();
}

// ------------------------------------------------------------------------------------------- how they move

engine::Routine DamageComponent::Move() {
    engine::Node& node = GetNode();
    node.SetScale(0.5f);
    co_await Tween::Scale(node, 1.25f, 0.06f)
        .Then(Tween::Scale(node, 0.92f, 0.06f))
        .Then(Tween::Scale(node, 1, 0.06f))
        .Then(Tween::Delay(0.25f))
        .Play();
    // Not awaited: the rise runs beside the fade, and both take 0.2 seconds.
    Tween::MoveY(node, Height() + 30, 0.2f).Play();
    co_await FadeAway(0.2f);
}

engine::Routine CriticalComponent::Move() {
    engine::Node& node = GetNode();
    node.SetScale(1.8f);
    co_await Tween::Scale(node, 0.85f, 0.11f)
        .Then(Tween::Scale(node, 1.12f, 0.06f))
        .Then(Tween::Scale(node, 1, 0.07f))
        .Then(Tween::Delay(0.46f))
        .Play();
    co_await FadeAway(0.2f);
}

engine::Routine DodgeElseComponent::Move() {
    engine::Node *number = Part(NUMBER), *ground = Part(GROUND), *word = Part(WORD);
    if (!number || !ground || !word) co_return;
    // Play resets only the node itself, so the parts have to be shrunk here on each run.
    for (engine::Node* part : {number, ground, word}) part->SetScale(0);
    co_await Tween::Scale(*number, 1.2f, 0.2f)
        .Together(Tween::Scale(*ground, 0.8f, 0.2f))
        .Together(Tween::Scale(*word, 1, 0.2f))
        .Play();
    co_await Tween::Scale(*ground, Vec2{1, 0.8f}, 0.55f).Together(Tween::Scale(*number, 1, 0.1f)).Play();
    co_await FadeAway(0.2f);
}

// The number goes where other kinds put the word, and the description is dropped.
void HealComponent::UpdateContents(double amount, const std::string&) {
    SetText(WORD, "+" + CustomDouble(amount).ToString());
}

engine::Routine HealComponent::Move() {
    engine::Node* text = Part(WORD);
    if (!text) co_return;
    // Here the text moves inside the node, which Play does not undo; without this a second heal
    // would start high up and at double size.
    text->SetAnchoredPosition({0, 0});
    text->SetScale(1);
    co_await Tween::MoveY(*text, HEIGHT, 0.5f).Together(Tween::Scale(*text, 2, 0.5f)).Play();
    co_await FadeAway(0.5f);
}

// ---------------------------------------------------------------------------------------------- the bubble

void IntroduceComponent::UpdateContent(IntroduceArrowType type, const std::string& desc) {
    // "buttonLeft" is the corner at the lower left.
    constexpr const char* CORNERS[] = {"buttonLeft", "bottomRight", "topLeft", "topRight"};
    SetText("descText", desc);
    // As an unsigned number a negative type is huge, so one check catches both ends. The text is
    // new by then, but the arrow stays as it was.
    const auto corner = size_t(type);
    if (corner >= std::size(CORNERS)) return;
    for (const char* name : CORNERS) ShowPart(name, name == CORNERS[corner]);
}

// ------------------------------------------------------------------------------------------------ the pool

engine::Node* ComponentPool::Take(const char* kind, engine::Node& parent) {
    engine::Node* node = nullptr;
    auto& resting = m_resting[kind];
    // A node may have been destroyed while it rested: its reference is then empty, and the next
    // one is tried.
    while (!node && !resting.empty()) {
        node = resting.back().Get();
        resting.pop_back();
    }
    if (node) {
        node->SetParent(&parent);
    } else {
        const TemplateRef source = PackedAssets::LoadTemplate(AssetBundleConfigMap::AB_BATTLE, kind);
        node = source ? source->Instantiate(&parent) : nullptr;
        if (!node) return nullptr;
        // Despawn finds the list by this name, so it must not change while the node is out.
        node->SetName(kind);
    }
    node->SetLayerOfTree(parent.GetLayer());
    node->SetAnchoredPosition({0, 0});
    node->SetScale(1);
    node->SetActive(true);
    return node;
}

// Give a component back once only: a second time would list its node twice, and Take would hand it
// to two users.
void ComponentPool::Despawn(BaseView& component) {
    engine::Node& node = component.GetNode();
    node.SetActive(false);
    node.SetParent(&GetNode());
    m_resting[node.GetName()].push_back(engine::Ref(&node));
}

static const engine::RegisterComponent s_damageComponent =
    engine::ComponentFields<DamageComponent>("DamageComponent");
static const engine::RegisterComponent s_criticalComponent =
    engine::ComponentFields<CriticalComponent>("CriticalComponent");
static const engine::RegisterComponent s_dodgeElseComponent =
    engine::ComponentFields<DodgeElseComponent>("DodgeElseComponent");
static const engine::RegisterComponent s_shieldComponent =
    engine::ComponentFields<ShieldComponent>("ShieldComponent");
static const engine::RegisterComponent s_healComponent =
    engine::ComponentFields<HealComponent>("HealComponent");
static const engine::RegisterComponent s_introduceComponent =
    engine::ComponentFields<IntroduceComponent>("IntroduceComponent");
static const engine::RegisterComponent s_componentPool =
    engine::ComponentFields<ComponentPool>("ComponentPool");

}  // namespace game
