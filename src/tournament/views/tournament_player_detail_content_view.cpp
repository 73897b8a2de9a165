#include "tournament/views/tournament_player_detail_content_view.h"

#include "app/identifies.h"
#include "app/message_center.h"
#include "assets/icon_lookups.h"
#include "assets/item_icons.h"
#include "assets/view_item_type.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_model.h"
#include "heroes/hero_texts.h"
#include "pets/pet_controller.h"
#include "pets/pet_model.h"
#include "pets/views/pet_detail_alert.h"
#include "player/user_model.h"
#include "proto/heroes_config.pb.h"
#include "tournament/tournament_player_model.h"
#include "tournament/views/champion.h"
#include "ui/badges/badge_component_view.h"
#include "ui/icons/item_star_icon_with_background_view.h"
#include "ui/icons/items_layout_view.h"
#include "ui/icons/level_star_icon_with_background_view.h"

namespace game {
namespace {

constexpr float HERO_SIZE = 92;

}  // namespace

void TournamentPlayerDetailContentView::UpdateContent(const TournamentPlayerModel& player, bool currentUser,
                                                      bool showRedColorPower) {
    SetText("levelInfo/name",
            HeroTexts::GetHeroLevelString(player.level) + " " + engine::EscapeMarkup(player.name));
    SetText("levelInfo/power/back/number", player.power.ToString());
    if (auto* power = GetNode().Find<engine::Text>("levelInfo/power/back/number"))
        power->SetColor(showRedColorPower ? engine::Color{255, 92, 80, 255}
                                          : engine::Color{255, 255, 255, 255});
    if (auto* avatar = GetNode().Find<engine::Image>("levelInfo/avatar")) {
        avatar->GetNode().SetActive(!player.profile.empty());
        avatar->SetSprite(IconLookups::LoadSocialProfileSprite(player.profile));
    }
    ShowChampion(GetNode(), player, !currentUser);
    ShowHeroes(player, currentUser);
    if (currentUser) MarkFreePlaces(player);
    ShowPets(player);
    if (currentUser) ShowFreePetPlace(int(player.GetPets().size()));
}

void TournamentPlayerDetailContentView::ShowHeroes(const TournamentPlayerModel& player, bool currentUser) {
    const auto free = currentUser ? SpriteCache::GetButtonIconSprite(ViewItemType::Slot_Add) : nullptr;
    for (int slot = 0; slot < player.heroFormation.Capacity(); ++slot) {
        const std::string path = "formation/grid/icon_" + std::to_string(slot);
        auto* icon = GetNode().Find<LevelStarIconWithBackgroundView>(path);
        if (!icon) continue;
        if (engine::Node* badge = icon->GetNode().Find("badge")) badge->SetActive(currentUser);
        if (!icon->IsInited()) icon->Init(HERO_SIZE, HERO_SIZE, 18, 18, 5, 0, 5);
        const auto& hero = player.heroFormation[slot];
        const auto ground = SpriteCache::GetButtonIconSprite(ViewItemType::Slot_Lock_BG);
        if (hero)
            icon->UpdateContents(ground, IconLookups::GetHeroAvata(hero->photograph()),
                                 SpriteCache::GetButtonIconSprite(ViewItemType::Frame_IconHero),
                                 hero->stars(), "  " + HeroTexts::GetHeroLevelString(hero->level));
        else
            icon->UpdateContents(ground, free, nullptr, 0, "");
        ShowClass(*icon, hero.get());
    }
}

// Whoever plans his team wants to know whom it meets.
void TournamentPlayerDetailContentView::ShowClass(const engine::Component& icon, const HeroModel* hero) {
    auto* sign = icon.GetNode().Find<engine::Image>("class");
    const auto* classType = hero ? hero->classTypeConfig() : nullptr;
    if (!sign) return;
    sign->GetNode().SetActive(classType);
    sign->GetNode().SetAsLastSibling();
    if (classType) sign->SetSprite(IconLookups::GetClassIconSprite(classType->classtypeiconid()));
}

// While the team is small and heroes are left who could join it.
void TournamentPlayerDetailContentView::MarkFreePlaces(const TournamentPlayerModel& player) const {
    constexpr int SMALL_TEAM = 3;
    const int filled = player.heroFormation.Count();
    const size_t owned = AppState::CurrentUserContext()->model().OwnedHeros.size();
    std::vector<int32_t> places;
    for (int slot = 0; slot < player.heroFormation.Capacity(); ++slot) {
        if (filled <= SMALL_TEAM && size_t(filled) < owned && !player.heroFormation[slot])
            places.push_back(slot);
        const std::string path = "formation/grid/icon_" + std::to_string(slot) + "/badge";
        if (auto* badge = GetNode().Find<BadgeComponentView>(path)) {
            badge->userData = slot;
            badge->GetNode().SetAsLastSibling();
        }
    }
    MessageCenter::SendMessage(TypableMessage(MessageType::View_UpdateBadge)
                                   .Add(Identifies::BADGE_TYPE, BadgeType::PVPFormationIcon)
                                   .Add("ShowIndexsList", places));
}

void TournamentPlayerDetailContentView::ShowPets(const TournamentPlayerModel& player) {
    CustomDouble score = 0;
    ItemsLayoutView::ItemModels icons;
    const auto pets = player.GetPets();
    for (const auto& pet : pets) {
        score += PetController::GetScore(*pet);
        icons.push_back(ItemIcons::GenerateItemStarIcon_Pet(pet->configId, pet->PetStar()));
    }
    SetText("petScoreBar/power/back/number", score.ToString());
    auto* row = GetNode().Find<ItemsLayoutView>("petFormation");
    if (!row) return;
    row->UpdateLayoutContent(icons, {70, 70, 14, 16, 0, 3});
    for (size_t i = 0; i < pets.size(); ++i)
        if (auto* icon = row->GetNode().Find<ItemStarIconWithBackgroundView>(fmt::format("item_{}", i)))
            icon->onPointerClick = [pet = pets[i], bandPets = player.relationPets](BaseActionView&,
                                                                                   engine::PointerEvent&) {
                PetDetailifFragView::OpenFighting(pet, bandPets);
            };
}

// While a pet is left who could join.
void TournamentPlayerDetailContentView::ShowFreePetPlace(int filled) {
    engine::Node* place = GetNode().Find("petFormation/free");
    if (!place) return;
    const UserModel& user = AppState::CurrentUserContext()->model();
    const int places = game::player<PetController>().GetBattleEnableSlotCount(user.petFormation_PVP);
    place->SetActive(filled < std::min(places, int(user.PetModels.size())));
    place->SetAsLastSibling();
}

static const engine::RegisterComponent s_tournamentPlayerDetailContentView =
    engine::ComponentFields<TournamentPlayerDetailContentView>("TournamentPlayerDetailContentView");

}  // namespace game
