#include "heroes/views/hero_cell_view.h"

#include "app/identifies.h"
#include "app/message_center.h"
#include "assets/icon_lookups.h"
#include "assets/view_item_type.h"
#include "engine/scene/component_type.h"
#include "engine/scene/node.h"
#include "engine/ui/image.h"
#include "heroes/hero_badges.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "proto/heroes_config.pb.h"
#include "storage/config_access.h"
#include "ui/badges/badge_component_view.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/level_star_icon_with_background_view.h"

namespace game {
namespace {

constexpr engine::Vec2 PORTRAIT_SIZE{130, 130};
constexpr int STAR_SIZE = 24, LEVEL_SIZE = 20, MARGIN = 5;

}  // namespace

void HeroCellView::ShowHero(engine::SpriteRef face, int32_t stars, int32_t level, engine::Vec2 size) {
    auto* icon = GetNode().Find<LevelStarIconWithBackgroundView>("item");
    if (!icon) return;
    if (!icon->IsInited()) icon->Init(size.x, size.y, STAR_SIZE, LEVEL_SIZE, MARGIN, 0, MARGIN);
    icon->UpdateContents(SpriteCache::GetButtonIconSprite(ViewItemType::Equipment_Icon_BG), std::move(face),
                         SpriteCache::GetButtonIconSprite(ViewItemType::Frame_IconEquip), stars,
                         fmt::format("  Lv.{}", level));
}

void HeroCellView::UpdateContent(const HeroCellViewModel& model) {
    m_viewModel = model;
    ShowHero(model.cardsRefrence, model.starts, model.level, GetNode().GetSize());
    if (auto* button = GetNode().Get<ButtonCom>()) {
        button->SetInteractable(true);
        Bind(button->GetOnClick(), [this] { OnButtonClicked(); });
        if (auto* icon = GetNode().Find<LevelStarIconWithBackgroundView>("item"))
            button->SetTargetGraphics({icon->GetIconImage()});
    }
    if (auto* badge = GetNode().Find<BadgeComponentView>("badge")) badge->Show(model.isNew);
}

void HeroCellView::UpdateContent(int32_t heroConfigID) {
    const auto* hero = GetConfig<Torvane::Game::PBHeroConfig>(heroConfigID);
    if (!hero) return;
    ShowHero(IconLookups::GetHeroAvata(hero->heroavatarresourceid()), hero->herostarlevel(), 1,
             PORTRAIT_SIZE);
    if (auto* button = GetNode().Get<ButtonCom>()) {
        button->SetInteractable(false);
        button->SetTargetGraphics({});
    }
}

void HeroCellView::OnButtonClicked() {
    if (HeroModel* hero = player<HeroController>().GetHeroModelByUUID(m_viewModel.heroUUID)) SeeHero(*hero);
    if (auto* badge = GetNode().Find<BadgeComponentView>("badge")) badge->Show(false);
    MessageCenter::SendMessage(TypableMessage(MessageType::View_SelectedHeroChanged, this)
                                   .Add(Identifies::DetailHeroUUID, m_viewModel.heroUUID));
}

static const engine::RegisterComponent s_heroCellView = engine::ComponentFields<HeroCellView>("HeroCellView");

}  // namespace game
