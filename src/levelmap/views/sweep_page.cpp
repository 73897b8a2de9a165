#include "levelmap/views/sweep_page.h"

#include "app/texts.h"
#include "assets/packed_assets.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/icon_text.h"
#include "engine/ui/image.h"
#include "levelmap/page_paths.h"
#include "levelmap/stage_progress.h"
#include "levelmap/views/stage_obstacles.h"
#include "proto/levelmap_config.pb.h"
#include "storage/config_access.h"
#include "ui/buttons/button_com.h"
#include "ui/collection/collection_view_flow_layout.h"
#include "ui/icons/items_layout_view.h"
#include "ui/icons/items_layout_view_model.h"
#include "ui/page_controller.h"
#include "ui/page_manager.h"

namespace game {
namespace {

constexpr const char *ONCE = "content/middle_panel/bar/once_btn", *ALL = "content/middle_panel/bar/all_btn";
constexpr const char* LIST = "content/middle_panel/CollectionView";
constexpr const char* RESULT_CELL = "SWEEP_RESULT_CELL";
constexpr float SWEEP_HEIGHT = 96, ROW_SPACE = 10;

}  // namespace

// What one victory has brought.
class SweepResultCell : public CollectionViewCell {
  public:
    void UpdateContent(const PVEResultViewModel& result, int number) {
        SetText("title", GetText("stage.sweep.number", number));
        ItemsLayoutViewModel items{.itemWidth = 80,
                                   .itemHeight = 80,
                                   .itemFontSize = 20,
                                   .itemStarSize = 18,
                                   .itemBgMergeSize = 4,
                                   .itemIconMergeSize = 10};
        items.heros = result.heros;
        items.gears = result.gears;
        items.skins = result.skins;
        items.petFragments = result.petFragments;
        items.currencys = result.currencies;
        for (const auto& [currency, amount] : result.sellCurrencies) items.currencys[currency] += amount;
        if (auto* row = GetNode().Find<ItemsLayoutView>("items")) row->UpdateLayoutContent(items);
        ShowPart("sold", !result.sellGears.empty());
    }
};

std::string SweepPage::GetPagePath() const { return PagePaths::Sweep; }

void SweepPage::SetParams(const UiParams& uiParams) {
    BaseClosablePage::SetParams(uiParams);
    m_stageId = uiParams.Get<int32_t>("StageID");
    m_results.clear();
    UpdateContents();
}

void SweepPage::OnActivate() {
    BaseClosablePage::OnActivate();
    BindClick(ONCE, [this] { Sweep(false); });
    BindClick(ALL, [this] { Sweep(true); });
    Listen<&SweepPage::OnChanged>(MessageType::Model_CurrencyChanged, MessageType::Day_Changed);
}

// ------------------------------------------------------------------------------------------------- contents

void SweepPage::UpdateContents() {
    const auto* stage = GetConfig<Torvane::Game::PBStageConfig>(m_stageId);
    if (!stage) return;
    const int32_t times = player<StageBattles>().CountSweeps(m_stageId);
    const int32_t price = stage->stageexpendcurrencynum();
    SetText("content/title/Text", GetText("stage.sweep.title", stage->stageshoworder()));
    SetText("content/middle_panel/left",
            GetText("stage.prepare.left", player<StageProgress>().GetBattlesLeft(m_stageId),
                    stage->battletimelimit()));
    SetText(std::string(ALL) + "/title", GetText("stage.sweep.all", times));
    SetText(std::string(ONCE) + "/price", fmt::format("icon05 {}", price));
    SetText(std::string(ALL) + "/price", fmt::format("icon05 {}", price * times));
    ShowPart(ALL, times > 1);
    const bool isOver = player<StageProgress>().GetBattlesLeft(m_stageId) == 0;
    if (auto* once = FindPart<engine::Image>(ONCE))
        once->SetSprite(SpriteCache::GetSprite(isOver ? "btn_common_disabled" : "btn_common_blue"));
    ShowPart("content/middle_panel/hint", m_results.empty());
    ShowPart("content/middle_panel/winners", !m_results.empty());
}

CollectionView* SweepPage::GetList() {
    if (m_list) return m_list.Get();
    m_list = FindPart<CollectionView>(LIST);
    if (!m_list) return nullptr;
    m_list->Init(std::make_unique<CollectionViewFlowLayout>(), this, this);
    m_list->RegisterTemplateForCell(RESULT_CELL, PackedAssets::LoadTemplate("ab_ui.ab", "SweepResultCell"));
    return m_list.Get();
}

CollectionViewCell* SweepPage::CellForItemAtIndexPath(IndexPath path, CollectionView& list) {
    auto* cell =
        dynamic_cast<SweepResultCell*>(list.DequeueReusableCellWithReuseIdentifier(RESULT_CELL, path));
    if (cell) cell->UpdateContent(m_results[size_t(path.row)], int(m_results.size()) - path.row);
    return cell;
}

engine::Vec2 SweepPage::SizeForItemAtIndexPath(CollectionView& list, CollectionViewLayout&, IndexPath) {
    return {list.GetNode().GetWidth(), SWEEP_HEIGHT};
}

float SweepPage::MinimumLineSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) {
    return ROW_SPACE;
}

// ----------------------------------------------------------------------------------------------------- taps

void SweepPage::Sweep(bool all) {
    ShowWayPast(player<StageBattles>().SweepStage(
        m_stageId, all, [self = engine::Ref(this)](const StageBattles::Results& results) {
            if (self) self->OnSwept(results);
        }));
}

void SweepPage::OnSwept(const StageBattles::Results& results) {
    m_results.insert(m_results.begin(), results.rbegin(), results.rend());
    UpdateContents();
    if (CollectionView* list = GetList()) list->ReloadData();
}

ButtonCom* SweepPage::closeButton() { return FindPart<ButtonCom>("content/close"); }

// A level that the victories have brought waits until he has seen them.
void SweepPage::ClosePage() {
    PageManager::ClosePage(PagePaths::Sweep);
    if (PageController::hasNextPopupPages()) PageController::ShowPopupPages();
}

static const engine::RegisterComponent s_sweepResultCell =
    engine::ComponentFields<SweepResultCell, CollectionReusableView>("SweepResultCell");
static const engine::RegisterComponent s_sweepPage = engine::ComponentFields<SweepPage>("SweepPage");

}  // namespace game
