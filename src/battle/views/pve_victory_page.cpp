#include "battle/views/pve_victory_page.h"

#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "assets/item_icons.h"
#include "assets/item_star_icon_with_background_view_model.h"
#include "battle/battle_entry.h"
#include "battle/page_paths.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/alerts/pointer_close_event_com.h"
#include "ui/icons/item_star_icon_with_background_view.h"
#include "ui/icons/sold_item_with_backgroud_view.h"
#include "ui/transform_extension.h"

namespace game {
namespace {

constexpr int DROPS_IN_A_ROW = 4;
constexpr float HEIGHT_OF_ONE_ROW = 206, ROW_PITCH = 158;
constexpr float LOWERED = 120;  // by which a single row leaves room to the heroes

using Drops = std::vector<SoldItemWithBackgroudViewModel>;

Drops ListDrops(const PVEResultViewModel& result) {
    Drops drops;
    const auto add = [&drops](ItemStarIconWithBackgroundViewModel icon, bool isNativeSize,
                              bool isSold = false) {
        icon.isNativeSize = icon.isNativeSize || isNativeSize;
        drops.push_back({std::move(icon), isSold});
    };
    for (const int32_t hero : result.heros) add(ItemIcons::GenerateItemStarIcon_Hero(hero), false);
    for (const int32_t skin : result.skins) add(ItemIcons::GenerateItemStarIcon_Skins(skin), false);
    for (const int32_t gear : result.gears) add(ItemIcons::GenerateItemStarIcon_Gear(gear), true);
    for (const int32_t gear : result.sellGears) add(ItemIcons::GenerateItemStarIcon_Gear(gear), true, true);
    for (const auto& [currency, amount] : result.currencies)
        add(ItemIcons::GenerateItemStarIcon_Currency(currency, amount), true);
    for (const auto& [pet, amount] : result.petFragments)
        add(ItemIcons::GenerateItemStarIcon_PetFragment(pet, amount), false);
    return drops;
}

// The child with this number, made when it is first needed.
template <class View>
View* GetIcon(engine::Node& row, int index, const ViewParameters& parameters) {
    const std::string name = fmt::format("icon_{}", index);
    engine::Node* node = row.Find(name);
    if (!node) node = row.CreateChild(name);
    node->SetActive(true);
    node->SetSize({parameters[0], parameters[1]});
    View* view = node->GetOrAdd<View>();
    if (!view->IsInited()) view->Init(parameters);
    return view;
}

}  // namespace

std::string PVEVictoryPage::GetPagePath() const { return PagePaths::PVEVictory; }

void PVEVictoryPage::OnActivate() {
    BaseClosablePage::OnActivate();
    if (auto* background = FindPart<PointerCloseEventCom>("background"))
        background->closeEvent = [this] { ClosePage(); };
}

void PVEVictoryPage::SetParams(const UiParams& uiParams) {
    BaseClosablePage::SetParams(uiParams);
    if (!uiParams.Has("ViewModel")) return;
    m_result = uiParams.Get<PVEResultViewModel>("ViewModel");
    ShowDrops();
    ShowSoldGear();
}

void PVEVictoryPage::ClosePage() {
    player<BattleEntry>().QuitBattleLevel_PVE(m_result ? m_result->stageId : 0, true);
}

void PVEVictoryPage::ShowDrops() {
    if (auto* stars = FindPart<engine::Image>("stars/starsResult"))
        stars->SetSprite(IconLookups::GetStarReportSprite(m_result->starsCount));
    engine::Node* row = FindPart("icons");
    if (!row) return;
    TransformExtension::DeActiveAllChildren(*row);
    int index = 0;
    for (const SoldItemWithBackgroudViewModel& drop : ListDrops(*m_result))
        GetIcon<SoldItemWithBackgroudView>(*row, index++, {130, 130, 24, 28, 4, 10})->UpdateContents(drop);
    if (index <= DROPS_IN_A_ROW) TakeAwaySecondRow();
}

// What was sold is told below the drops, and moves with the panel's edge. The room goes to the heroes above.
void PVEVictoryPage::TakeAwaySecondRow() {
    engine::Node* panel = FindPart("panel");
    if (!panel) return;
    const auto lower = [this](std::initializer_list<const char*> parts, float by) {
        for (const char* path : parts)
            if (engine::Node* part = FindPart(path))
                part->SetAnchoredPosition(part->GetAnchoredPosition() - engine::Vec2{0, by});
    };
    panel->SetSize(engine::Axis::Vertical,
                   m_result->sellGears.empty() ? HEIGHT_OF_ONE_ROW : panel->GetHeight() - ROW_PITCH);
    lower({"currencys", "currencyText"}, LOWERED - ROW_PITCH);
    lower({"panel", "icons", "heroes"}, LOWERED);
}

void PVEVictoryPage::ShowSoldGear() {
    engine::Node* row = FindPart("currencys");
    auto* text = FindPart<engine::Text>("currencyText");
    if (!row || !text) return;
    const bool hasSold = !m_result->sellGears.empty();
    row->SetActive(hasSold);
    text->GetNode().SetActive(hasSold);
    if (!hasSold) return;
    text->SetText(GetText("pve.result.autoSell", m_result->sellGears.size()));
    TransformExtension::DeActiveAllChildren(*row);
    int index = 0;
    for (const auto& [currency, amount] : m_result->sellCurrencies) {
        const auto icon = ItemIcons::GenerateItemStarIcon_Currency(currency, amount);
        auto* view = GetIcon<ItemStarIconWithBackgroundView>(*row, index++, {70, 70, 14, 16, 0, 3});
        ItemStarIconWithBackgroundView::InteractiveEvent(icon, *view);
        view->UpdateContents(icon);
    }
}

static const engine::RegisterComponent s_pVEVictoryPage =
    engine::ComponentFields<PVEVictoryPage>("PVEVictoryPage");

}  // namespace game
