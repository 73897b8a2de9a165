#include "battle/views/battle_effect_content_view.h"

#include "assets/skeleton_animation_manager.h"
#include "engine/figure/figure_views.h"
#include "engine/scene/component_type.h"

namespace game {

engine::Node* BattleEffectContentView::Take(const Effect& effect, engine::Node& parent) {
    engine::Node* node = nullptr;
    auto& resting = m_resting[effect.name];
    while (!node && !resting.empty()) {
        node = resting.back().Get();
        resting.pop_back();
    }
    if (!node) {
        node = SkeletonAnimationManager::Instance().GenBattleFeildsEffect(effect.name);
        node->SetName(effect.name);
    }
    node->SetParent(&parent);
    node->SetLocalPosition({0, 0});
    node->SetScale(engine::Vec2{effect.isMirrored ? -1.f : 1.f, 1});
    node->SetLayerOfTree(parent.GetLayer());
    if (auto* shown = node->Get<engine::WorldFigure>()) shown->SetSortingOrder(effect.sortingOrder);
    node->SetActive(true);
    return node;
}

void BattleEffectContentView::Show(const Effect& effect, engine::Node& parent) {
    Run(PlayOnce(engine::Ref(Take(effect, parent)), effect.animation));
}

engine::Routine BattleEffectContentView::PlayOnce(engine::Ref<engine::Node> node, std::string animation) {
    if (engine::Figure* figure = engine::FindFigure(*node)) co_await figure->Play(animation);
    if (node) End(*node);
}

engine::Ref<engine::Node> BattleEffectContentView::Keep(const Effect& effect, engine::Node& parent) {
    engine::Node* node = Take(effect, parent);
    if (engine::Figure* figure = engine::FindFigure(*node)) figure->Play(effect.animation, true);
    return engine::Ref(node);
}

void BattleEffectContentView::End(engine::Node& effect) {
    effect.SetActive(false);
    effect.SetParent(&GetNode());
    m_resting[effect.GetName()].push_back(engine::Ref(&effect));
}

static const engine::RegisterComponent s_battleEffectContentView =
    engine::ComponentFields<BattleEffectContentView>("BattleEffectContentView");

}  // namespace game
