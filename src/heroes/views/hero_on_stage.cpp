#include "heroes/views/hero_on_stage.h"

#include "assets/skeleton_animation_manager.h"
#include "heroes/hero_model.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/stage/figure_stage.h"

namespace game {

void ShowHeroOnStage(FigureStage* stage, const HeroModel& hero) {
    const auto* heroClass = hero.classConfig();
    if (!stage || !heroClass) return;
    stage->ShowHero(heroClass->skeletonname(),
                    SkeletonAnimationManager::GetSkinIdsOfHero(hero.configId, hero.ClothesMap));
    stage->ShowStars(hero.stars());
}

void ShowNewHeroOnStage(FigureStage* stage, int32_t heroId) {
    const auto* hero = GetConfig<Torvane::Game::PBHeroConfig>(heroId);
    const auto* heroClass = hero ? GetConfig<Torvane::Game::PBClassConfig>(hero->classid()) : nullptr;
    if (!stage || !heroClass) return;
    stage->ShowHero(heroClass->skeletonname(),
                    {Column(heroClass->bodyskinpartids()).Get(0), Column(heroClass->hatskinpartids()).Get(0),
                     Column(heroClass->weaponskinpartids()).Get(0),
                     Column(heroClass->offhandskinpartids()).Get(0), hero->heroheadresourceid()});
    stage->ShowStars(hero->herostarlevel());
}

}  // namespace game
