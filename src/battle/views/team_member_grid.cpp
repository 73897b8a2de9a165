#include "battle/views/team_member_grid.h"

#include "assets/asset_bundle_config_map.h"
#include "assets/icon_lookups.h"
#include "assets/packed_assets.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "heroes/hero_model.h"
#include "ui/buttons/button_com.h"
#include "ui/collection/collection_view_flow_layout.h"
#include "ui/icons/level_star_icon_with_background_view.h"

namespace game {
namespace {

constexpr const char* CELL = "TEAM_MEMBER_CELL";
constexpr float SIDE = 130;
constexpr int SPACE = 20;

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
    for (const char* mark : {"border", "check"})
        if (engine::Node* node = GetNode().Find(mark)) node->SetActive(model.selected);
    if (engine::Node* used = GetNode().Find("used")) used->SetActive(model.isUsed);
    if (auto* button = GetNode().Get<ButtonCom>()) {
        button->GetOnClick().RemoveAll();
        if (model.clickedAction) button->GetOnClick().Add(model.clickedAction);
    }
}

void TeamMemberGrid::Show(std::vector<TeamMemberModel> members) {
    m_members = std::move(members);
    if (engine::Node* tip = GetNode().Find("EmptyTip")) tip->SetActive(m_members.empty());
    Run(Reload());
}

// A list that has just been made gets its size with the first frame.
engine::Routine TeamMemberGrid::Reload() {
    co_await engine::NextFrame();
    auto* list = GetNode().Get<CollectionView>();
    if (!list) co_return;
    if (!std::exchange(m_isInited, true)) {
        list->Init(std::make_unique<CollectionViewFlowLayout>(), this, this);
        list->RegisterTemplateForCell(
            CELL, PackedAssets::LoadTemplate(AssetBundleConfigMap::AB_BATTLE, "TeamMemberCell"));
    }
    list->ReloadData();
}

CollectionViewCell* TeamMemberGrid::CellForItemAtIndexPath(IndexPath path, CollectionView& list) {
    auto* cell = dynamic_cast<TeamMemberCellView*>(list.DequeueReusableCellWithReuseIdentifier(CELL, path));
    if (cell) cell->UpdateContent(m_members[size_t(path.row)]);
    return cell;
}

engine::Vec2 TeamMemberGrid::SizeForItemAtIndexPath(CollectionView&, CollectionViewLayout&, IndexPath) {
    return {SIDE, SIDE};
}
SectionMargins TeamMemberGrid::InsetForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) {
    return {.left = SPACE, .right = SPACE, .top = SPACE, .bottom = SPACE};
}
float TeamMemberGrid::MinimumLineSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) {
    return SPACE;
}
float TeamMemberGrid::MinimumInteritemSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) {
    return SPACE;
}

static const engine::RegisterComponent s_cell =
    engine::ComponentFields<TeamMemberCellView, CollectionReusableView>("TeamMemberCellView");
static const engine::RegisterComponent s_grid = engine::ComponentFields<TeamMemberGrid>("TeamMemberGrid");

}  // namespace game
