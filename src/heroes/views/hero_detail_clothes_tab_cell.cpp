#include "heroes/views/hero_detail_clothes_tab_cell.h"

#include "app/identifies.h"
#include "app/message_center.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/views/skin_detail_alert.h"
#include "proto/heroes_config.pb.h"
#include "skins/skin_wardrobe.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/buttons/button_com.h"

namespace game {
namespace {

using Torvane::Game::IntEntry;
using Torvane::Game::PBClassConfig;
using Torvane::Game::PBSkinAttributeConfig;
using Part = HeroClothesPartsOrder;

Column<IntEntry> GetSkinsOfClass(const PBClassConfig& heroClass, Part part) {
    switch (part) {
        case Part::ARMOR:
            return Column(heroClass.bodyskinpartids());
        case Part::HELMET:
            return Column(heroClass.hatskinpartids());
        case Part::OFF_HAND:
            return Column(heroClass.offhandskinpartids());
        default:
            return Column(heroClass.weaponskinpartids());
    }
}

engine::SpriteRef GetIcon(int32_t skinId) {
    return SpriteCache::GetSprite(SkinWardrobe::GetSkinIconAssetName(skinId));
}

}  // namespace

std::vector<HeroClothesViewModel> ListClothes(const HeroModel& hero, Part part) {
    std::vector<HeroClothesViewModel> clothes;
    if (!hero.classConfig()) return clothes;
    for (const IntEntry& entry : GetSkinsOfClass(*hero.classConfig(), part)) {
        const int32_t id = entry.value();
        const auto* skin = GetConfig<PBSkinAttributeConfig>(id);
        if (!skin) continue;
        clothes.push_back({.heroUUID = hero.id,
                           .IsUnknown = !player<SkinWardrobe>().IsOwnedSkin(id),
                           .IsEquipt = hero.IsWearSkin(id),
                           .Rare = skin->skinpartrarity(),
                           .skinID = id,
                           .skinType = part,
                           .Icon = GetIcon(id)});
    }
    return clothes;
}

void DressHero(const std::string& heroUUID, Part part, int32_t skinID) {
    HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroUUID);
    if (!hero) return;
    hero->WearSkin(part, skinID);
    player<HeroController>().SaveHeroModel(*hero);
    MessageCenter::SendMessage(TypableMessage(MessageType::View_SelectedHeroSkinChanged)
                                   .Add(Identifies::DetailHeroUUID, heroUUID)
                                   .Add(Identifies::ClothPart, part));
}

void HeroDetailClothesTabCell::UpdateContent(const HeroClothesViewModel& model, bool CheckImage) {
    ShowPart("inactive", model.IsUnknown && !model.IsEquipt);
    ShowPart("border/selected", model.IsEquipt && CheckImage);
    SetBorder(model.Rare);
    ShowIcon(model.Icon);
    BindClick(
        [heroId = model.heroUUID, id = model.skinID, part = model.skinType, isOwned = !model.IsUnknown] {
            SkinDetailAlertEx::OpenAlert(
                id, isOwned ? [=] { DressHero(heroId, part, id); } : std::function<void()>(), heroId);
        });
}

void HeroDetailClothesTabCell::UpdateContent(int32_t skinId) {
    ShowPart("inactive", false);
    ShowPart("border/selected", false);
    if (const auto* skin = GetConfig<PBSkinAttributeConfig>(skinId)) SetBorder(skin->skinpartrarity());
    ShowIcon(GetIcon(skinId));
    if (auto* button = GetNode().Get<ButtonCom>()) button->SetInteractable(false);
}

void HeroDetailClothesTabCell::SetBorder(int32_t rare) {
    auto* border = GetNode().Find<engine::Image>("border");
    if (border)
        border->SetSprite(SpriteCache::GetSprite(rare == 1 ? "bg_frame_skin_senior" : "bg_frame_skin"));
}

void HeroDetailClothesTabCell::ShowIcon(const engine::SpriteRef& icon) {
    auto* image = GetNode().Find<engine::Image>("icon");
    if (!image) return;
    image->SetSprite(icon);
    if (auto* button = GetNode().Get<ButtonCom>()) button->SetTargetGraphics({image});
}

static const engine::RegisterComponent s_heroDetailClothesTabCell =
    engine::ComponentFields<HeroDetailClothesTabCell, CollectionReusableView>("HeroDetailClothesTabCell");

}  // namespace game
