#include "heroes/views/hero_on_stage.h"

#include "assets/skeleton_animation_manager.h"
#include "heroes/hero_model.h"
#include "proto/heroes_config.pb.h"
#include "ui/stage/figure_stage.h"

namespace game {

void ShowHeroOnStage(FigureStage* stage, const HeroModel& hero) {
    const auto* heroClass = hero.classConfig();
    if (!stage || !heroClass) return;
    stage->ShowHero(heroClass->skeletonname(),
                    SkeletonAnimationManager::GetSkinIdsOfHero(hero.configId, hero.ClothesMap));
    stage->ShowStars(hero.stars());
}

}  // namespace game
