#include "battle/views/team_member_grid.h"

#include "assets/asset_bundle_config_map.h"
#include "assets/icon_lookups.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/scene/component_type.h"
#include "heroes/hero_model.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/level_star_icon_with_background_view.h"

namespace game {
namespace {

constexpr int SIDE = 130, SPACE = 20;

}  // namespace

TeamMemberModel MakeTeamMember(const HeroModel& hero) {
    return {.id = hero.id,
            .configId = hero.configId,
            .level = hero.level,
            .stars = hero.stars(),
            .icon = IconLookups::GetHeroAvata(hero.photograph()),
            .frame = SpriteCache::GetButtonIconSprite(ViewItemType::Frame_IconEquip)};
}

void TeamMemberCellView::UpdateContent(const TeamMemberModel& model) {
    m_configId = model.configId;
    if (auto* icon = GetNode().Find<LevelStarIconWithBackgroundView>("icon")) {
        if (!icon->IsInited()) icon->Init(SIDE, SIDE, 24, 20, 5, 0, 5);
        icon->UpdateContents(SpriteCache::GetButtonIconSprite(ViewItemType::Equipment_Icon_BG), model.icon,
                             model.frame, model.stars, fmt::format("  Lv.{}", model.level));
    }
    for (const char* mark : {"border", "check"}) ShowPart(mark, model.selected);
    ShowPart("used", model.isUsed);
    if (auto* button = GetNode().Get<ButtonCom>()) {
        button->GetOnClick().RemoveAll();
        if (model.clickedAction) button->GetOnClick().Add(model.clickedAction);
    }
}

TeamMemberGrid::TeamMemberGrid()
    : m_cells({.cell = "TeamMemberCell",
               .size = {SIDE, SIDE},
               .space = {SPACE, SPACE},
               .margins = {SPACE, SPACE, SPACE, SPACE},
               .bundle = AssetBundleConfigMap::AB_BATTLE},
              CellGrid::FillWith<TeamMemberCellView>(
                  [this](auto& cell, int place) { cell.UpdateContent(m_members[size_t(place)]); })) {}

void TeamMemberGrid::Show(std::vector<TeamMemberModel> members) {
    m_members = std::move(members);
    ShowPart("EmptyTip", m_members.empty());
    Run(m_cells.Show(GetNode(), int(m_members.size())));
}

static const engine::RegisterComponent s_teamMemberCellView =
    engine::ComponentFields<TeamMemberCellView, CollectionReusableView>("TeamMemberCellView");
static const engine::RegisterComponent s_teamMemberGrid =
    engine::ComponentFields<TeamMemberGrid>("TeamMemberGrid");

}  // namespace game
