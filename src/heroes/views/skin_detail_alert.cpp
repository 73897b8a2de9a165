#include "heroes/views/skin_detail_alert.h"

#include "app/texts.h"
#include "assets/skeleton_animation_manager.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/views/hero_detail_clothes_tab_cell.h"
#include "player/user_icons.h"
#include "player/user_texts.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/alerts/base_alert.h"
#include "ui/icons/icon_with_background_view.h"
#include "ui/icons/item_touch.h"
#include "ui/stage/figure_stage.h"
#include "ui/widgets/labels.h"

namespace game {
namespace {

using Torvane::Game::PBClassConfig;
using Torvane::Game::PBSkinAttributeConfig;

constexpr const char* FLAG = "SKINDETAILALERTEX";

struct SkinDetailAlertModelEx : BaseAlertComModel {
    int32_t skinId = 0;
    std::function<void()> dressAction;
    std::string heroId;
};

void FillLabel(IconLabel* label, engine::SpriteRef ground, engine::SpriteRef icon, const std::string& text) {
    constexpr float ICON_SIZE = 45, TEXT_WIDTH = 176;
    if (!label) return;
    if (!label->Icon()) label->Init(ICON_SIZE, TEXT_WIDTH);
    if (label->IconBg()) label->IconBg()->SetSprite(std::move(ground));
    if (label->Icon()) label->Icon()->SetSprite(std::move(icon));
    if (label->Profession()) label->Profession()->SetText(text);
}

void ShowSkillIcon(IconWithBackgroundView* view, const std::string& icon) {
    if (!view) return;
    if (!view->IsInited()) view->Init(76, 76, {}, {2, 2, 2, 2});
    view->UpdateContents(
        SpriteCache::GetButtonIconSprite(ViewItemType::Equipment_Icon_BG), SpriteCache::GetSprite(icon),
        SpriteCache::GetButtonIconSprite(ViewItemType::Frame_IconEquip), IconSuperscriptType::None);
}

}  // namespace

void ShowModelOnStage(FigureStage* stage, int32_t classId, int32_t skinId) {
    const auto* heroClass = GetConfig<PBClassConfig>(classId);
    if (!stage || !heroClass) return;
    std::vector<int32_t> worn;
    for (const auto& part : Column(heroClass->modelskinpartids())) worn.push_back(part.value());
    if (skinId > 0) worn.push_back(skinId);
    stage->ShowHero(heroClass->skeletonname(), worn);
}

void ShowSkinLabels(IconLabel* classLabel, IconLabel* partLabel, int32_t skinId) {
    const auto* skin = GetConfig<PBSkinAttributeConfig>(skinId);
    if (!skin) return;
    const int32_t classId = skin->skinpartclassid(), part = skin->skinparttypeid();
    const engine::SpriteRef ground = UserIcons::GetClassTypeBackgroundSprite(classId);
    FillLabel(classLabel, ground, UserIcons::GetClassTypeSprite(classId), UserTexts::GetClassName(classId));
    FillLabel(partLabel, ground, UserIcons::GetSkinPartIcon(part), UserTexts::GetSkinPartName(part));
}

void SkinDetailAlertEx::OpenAlert(int32_t id, std::function<void()> dressAction, const std::string& heroId) {
    auto shown = std::make_shared<SkinDetailAlertModelEx>();
    shown->skinId = id;
    shown->dressAction = std::move(dressAction);
    shown->heroId = heroId;
    const float height = shown->dressAction ? 1050 : 912;  // the button's room
    AlertPageModel alert{.title = GetText("skin.detail.alert.title"), .range = {0, 0, 690, height}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "SkinDetailAlertEx";
    alert.model = shown;
    BaseAlert::ShowAlert(alert, std::string(FLAG));
}

void SkinDetailAlertEx::CloseAlert() { BaseAlert::CloseAlert(std::string(FLAG)); }

void SkinDetailAlertEx::UpdateContents() {
    const auto shown = GetModel<SkinDetailAlertModelEx>();
    const auto* skin = shown ? GetConfig<PBSkinAttributeConfig>(shown->skinId) : nullptr;
    if (!skin) return;
    SpriteCache::CacheSpritesIn_NETWORK_AB_EQUIP();
    auto* stage = FindPart<FigureStage>("stage");
    const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(shown->heroId);
    const auto* heroClass = hero ? hero->classConfig() : nullptr;
    if (stage && heroClass) {
        auto worn = SkeletonAnimationManager::GetSkinIdsOfHero(hero->configId, hero->ClothesMap);
        worn.push_back(shown->skinId);
        stage->ShowHero(heroClass->skeletonname(), worn);
    } else {
        ShowModelOnStage(stage, skin->skinpartclassid(), shown->skinId);
    }
    ShowSkinLabels(FindPart<IconLabel>("classLabel"), FindPart<IconLabel>("partLabel"), shown->skinId);
    SetText("title", GetText(fmt::format("skin.name.{}", shown->skinId)));
    SetText("source/Text", GetText(fmt::format("skin.src.{}", shown->skinId)));
    SetText("effect/Text", GetText(fmt::format("skin.effect.{}", shown->skinId)));
    if (auto* tile = FindPart<HeroDetailClothesTabCell>("tile")) tile->UpdateContent(shown->skinId);
    ShowSkillIcons(skin->beforechangeskillicon(), skin->afterchangeskillicon());

    ShowPart("dressButton", bool(shown->dressAction));
    SetText("dressButton", GetText("skin.button.dress"));
    BindClick("dressButton", [action = shown->dressAction] {
        if (action) action();
        CloseAlert();
    });
}

// Some skins change a skill, and its icon with it.
void SkinDetailAlertEx::ShowSkillIcons(const std::string& before, const std::string& after) {
    engine::Node* block = GetNode().Find("skill");
    if (!block) return;
    block->SetActive(!before.empty() && !after.empty());
    ShowSkillIcon(block->Find<IconWithBackgroundView>("before"), before);
    ShowSkillIcon(block->Find<IconWithBackgroundView>("after"), after);
}

static const engine::RegisterComponent s_skinDetailAlertEx =
    engine::ComponentFields<SkinDetailAlertEx>("SkinDetailAlertEx");
static const ItemTouch s_skinTouch(ItemTouch::Model::ItemType::Skins,
                                   {.click = [](const ItemTouch::Model& model, engine::PointerEvent&) {
                                       SkinDetailAlertEx::OpenAlert(model.id);
                                   }});

}  // namespace game
