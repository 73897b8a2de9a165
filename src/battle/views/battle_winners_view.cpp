#include "assets/skeleton_animation_manager.h"
#include "battle/modes/battle_model.h"
#include "battle/team/user_actor_model.h"
#include "engine/figure/figure.h"
#include "engine/scene/component_type.h"
#include "heroes/hero_model.h"
#include "proto/heroes_config.pb.h"
#include "ui/stage/figure_stage.h"

namespace game {

// The heroes of the battle that was just won, side by side and glad of it. Its children are their stages.
class BattleWinnersView : public BaseView {
  public:
    void OnStart() override {
        constexpr float SPACE = 146;
        std::vector<const HeroModel*> heroes;
        if (const auto& battle = BattleModel::Current())
            for (const BaseActorModel* actor : battle->InitialUserFormation)
                if (const auto* hero = dynamic_cast<const UserActorModel*>(actor))
                    heroes.push_back(&hero->Hero());
        for (int i = 0; i < GetNode().GetChildCount(); ++i) {
            engine::Node* place = GetNode().GetChild(i);
            auto* stage = place->Get<FigureStage>();
            const HeroModel* hero = i < int(heroes.size()) ? heroes[size_t(i)] : nullptr;
            place->SetActive(hero);
            if (!hero || !stage) continue;
            const float middle = float(std::min(int(heroes.size()), GetNode().GetChildCount()) - 1) / 2;
            place->SetAnchoredPosition({SPACE * (float(i) - middle), 0});
            stage->ShowHero(hero->classConfig()->skeletonname(),
                            SkeletonAnimationManager::GetSkinIdsOfHero(hero->configId, hero->ClothesMap));
            if (engine::Figure* figure = stage->figure()) figure->Play("Win", true);
        }
    }
};

static const engine::RegisterComponent s_view =
    engine::ComponentFields<BattleWinnersView>("BattleWinnersView");

}  // namespace game
