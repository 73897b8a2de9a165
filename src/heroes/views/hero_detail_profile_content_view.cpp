#include "heroes/views/hero_detail_profile_content_view.h"

#include "app/custom_double.h"
#include "assets/icon_lookups.h"
#include "assets/skeleton_animation_manager.h"
#include "assets/view_item_type.h"
#include "engine/figure/figure_views.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/hero_texts.h"
#include "proto/heroes_config.pb.h"
#include "ui/icons/icon_with_background_view.h"
#include "ui/widgets/value_change.h"

namespace game {
namespace {

constexpr float ICON_SIZE = 104;

}  // namespace

void HeroDetailProfileContentView::UpdateContent(const HeroModel& hero) {
    SetText("property/power/feild/Text", CustomDouble(hero.Power()).ToString());
    if (auto* change = GetNode().Find<ValueChange>("property/power/beside/change"))
        change->Follow(hero.id, hero.Power());
    SetText("name", HeroTexts::GetHeroName(hero.configId));
    SetText("level", HeroTexts::GetHeroLevelString(hero.level,
                                                   player<HeroController>().GetHeroMaxLevel(hero.stars())));
    SetText("property/class/feild/Text", HeroTexts::GetHeroClassName(hero.classId));

    if (auto* icon = GetNode().Find<IconWithBackgroundView>("icon")) {
        if (!icon->IsInited()) icon->Init(ICON_SIZE, ICON_SIZE, {}, {2, 2, 2, 2});
        icon->UpdateContents(SpriteCache::GetButtonIconSprite(ViewItemType::Equipment_Icon_BG),
                             IconLookups::GetHeroAvata(hero.photograph() + "_ground"),
                             SpriteCache::GetButtonIconSprite(ViewItemType::Frame_IconHero),
                             IconSuperscriptType::None);
    }
    ShowFace(hero);
    const auto* classType = hero.classTypeConfig();
    if (!classType) return;
    if (auto* icon = GetNode().Find<engine::Image>("property/class/feild/bg/icon"))
        icon->SetSprite(IconLookups::GetClassIconSprite(classType->classtypeiconid()));
    if (auto* ground = GetNode().Find<engine::Image>("property/class/feild/bg"))
        ground->SetSprite(IconLookups::GetClassIconButtonBackSprite(classType->classiconbackground()));
}

// In the clothes that he wears now.
void HeroDetailProfileContentView::ShowFace(const HeroModel& hero) {
    const engine::Node* const node = GetNode().Find("face/figure");
    engine::Figure* const face = node ? engine::FindFigure(*node) : nullptr;
    const auto* const heroClass = hero.classConfig();
    if (!face || !heroClass || !hero.config()) return;
    SkeletonAnimationManager::SkinIds skins{hero.config()->heroheadresourceid()};
    for (const auto part : {HeroClothesPartsOrder::ARMOR, HeroClothesPartsOrder::HELMET})
        if (const int32_t* skin = hero.ClothesMap.Find(int32_t(part))) skins.push_back(*skin);
    SkeletonAnimationManager::Instance().SetupSkeleton(*face, heroClass->skeletonname(), skins);
    face->Play("Idle", true);
    face->SetTimeScale(0);  // a picture
}

static const engine::RegisterComponent s_heroDetailProfileContentView =
    engine::ComponentFields<HeroDetailProfileContentView>("HeroDetailProfileContentView");

}  // namespace game
