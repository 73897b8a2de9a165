#include "ui/gallery/gallery_hero.h"

#include "assets/skeleton_animation_manager.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/stage/figure_stage.h"

namespace game {

void ShowGalleryHero(FigureStage& stage) {
    constexpr int32_t HERO = 13, CLASS = 161;
    const auto* heroClass = GetConfig<Torvane::Game::PBClassConfig>(CLASS);
    if (!heroClass) return;
    auto skins = SkeletonAnimationManager::GetDefaultSkinIdsOfHero(*heroClass);
    skins.push_back(Column(heroClass->bodyskinpartids()).Get(0));
    for (const int32_t head : SkeletonAnimationManager::GetSkinIdsOfHero(HERO, {})) skins.push_back(head);
    stage.ShowHero(heroClass->skeletonname(), skins);
}

}  // namespace game
