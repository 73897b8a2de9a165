#include "assets/skeleton_animation_manager.h"
#include "battle/modes/battle_model.h"
#include "battle/team/user_actor_model.h"
#include "engine/figure/figure.h"
#include "engine/scene/component_type.h"
#include "heroes/hero_model.h"
#include "proto/heroes_config.pb.h"
#include "ui/stage/figure_stage.h"

namespace game {

// The heroes of the battle that has just ended, side by side: glad of a victory, or ready to try again. Its
// children are their stages. A few heroes are larger than many, as far as the banner above them lets them.
class BattleWinnersView : public BaseView {
  public:
    std::string animation = "Win";
    float ceiling = 0;  // where the banner ends, from the middle of the page

    void OnStart() override {
        std::vector<const HeroModel*> heroes;
        if (const auto& battle = BattleModel::Current())
            for (const BaseActorModel* actor : battle->InitialUserFormation)
                if (const auto* hero = dynamic_cast<const UserActorModel*>(actor))
                    heroes.push_back(&hero->Hero());
        const int shown = std::min(int(heroes.size()), GetNode().GetChildCount());
        const float size = FindSize(shown);
        for (int i = 0; i < GetNode().GetChildCount(); ++i) {
            engine::Node* place = GetNode().GetChild(i);
            auto* stage = place->Get<FigureStage>();
            const HeroModel* hero = i < int(heroes.size()) ? heroes[size_t(i)] : nullptr;
            place->SetActive(hero);
            if (!hero || !stage) continue;
            place->SetAnchoredPosition({SPACE * size * (float(i) - float(shown - 1) / 2), 0});
            place->SetScale(size);
            stage->ShowHero(hero->classConfig()->skeletonname(),
                            SkeletonAnimationManager::GetSkinIdsOfHero(hero->configId, hero->ClothesMap));
            if (engine::Figure* figure = stage->figure()) figure->Play(animation, true);
        }
    }

  private:
    // Of one, as far as he swings what he holds, and as high as he leaps without losing his face to the
    // banner.
    static constexpr float SPACE = 146, WIDTH = 376, HEIGHT = 236;

    float FindSize(int count) const {
        constexpr float SCREEN = 720, LEAST = 0.9f, MOST = 1.7f;
        const float highest = (ceiling - GetNode().GetAnchoredPosition().y) / HEIGHT,
                    widest = SCREEN / (SPACE * float(count - 1) + WIDTH);
        return std::clamp(std::min(highest, widest), LEAST, MOST);
    }
};

static const engine::RegisterComponent s_battleWinnersView =
    engine::ComponentFields<BattleWinnersView>("BattleWinnersView")
        .Field("animation", &BattleWinnersView::animation)
        .Field("ceiling", &BattleWinnersView::ceiling);

}  // namespace game
