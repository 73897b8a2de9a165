#include "runes/views/rune_auto_mine.h"

#include "app/identifies.h"
#include "app/message.h"
#include "app/texts.h"
#include "assets/item_icons.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "net/api_manager.h"
#include "player/currency_type.h"
#include "player/game_actions.h"
#include "proto/messages.pb.h"
#include "runes/rune_mining.h"
#include "runes/rune_model.h"
#include "runes/rune_texts.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/icons/item_star_icon_with_background_view.h"
#include "ui/icons/items_layout_view.h"

namespace game {
namespace {

constexpr RowList::Look ROWS{.cell = "RuneAutoMineItemCellView", .height = 104, .space = 12};
constexpr double SECONDS = 0.8;  // for each rune

}  // namespace

class RuneAutoMineItemCellView : public CollectionViewCell {
  public:
    void UpdateContent(const RuneAutoMineItemCellViewModel& row) {
        const bool isFound = row.tip.empty();
        SetText("flag/Text", std::to_string(row.order));
        ShowPart("flag", isFound);
        SetText("texts/minePlaceText",
                isFound ? GetText("rune.autoDige.placeDesc",
                                  RuneTexts::GetRuneMinePlaceNameWithColor(row.minePlaceId))
                        : row.tip);
        ShowPart("texts/activePlaceText", row.activePlaceId > 0);
        SetText("texts/activePlaceText",
                row.activePlaceId > 0 ? GetText("rune.autoDige.openPlace",
                                                RuneTexts::GetRuneMinePlaceNameWithColor(row.activePlaceId))
                                      : "");
        ItemsLayoutView::ItemModels icons;
        if (isFound) icons.push_back(ItemIcons::GenerateItemStarIcon_Rune(row.runeId));
        if (row.runeFragment > 0)
            icons.push_back(
                ItemIcons::GenerateItemStarIcon_Currency(CurrencyType::RuneFragmment, row.runeFragment));
        if (auto* items = GetNode().Find<ItemsLayoutView>("items"))
            items->UpdateLayoutContent(icons, {76, 76, 14, 18, 3, 3});
    }
};

RuneAutoMine::RuneAutoMine()
    : m_list(ROWS, RowList::FillWith<RuneAutoMineItemCellView>(
                       [this](auto& cell, int row) { cell.UpdateContent(m_rows[size_t(row)]); })) {}

void RuneAutoMine::OpenAlert() {
    AlertPageModel alert{.title = GetText("rune.autoDige.title"), .range = {0, 0, 690, 940}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "RuneAutoMine";
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::RUNE_AUTO_MINE);
}

void RuneAutoMine::OnActivate() {
    BaseAlertComponent::OnActivate();
    Listen<&RuneAutoMine::OnReceiveMineResult>(MessageType::Model_Rune_MineRune_Success);
    BindClick("Button", [this] { OnClickedActionButton(); });
}

// The server hears of all that was dug at once.
void RuneAutoMine::OnDeactivate() {
    m_digging.Stop();
    BaseAlertComponent::OnDeactivate();
    if (m_hasDiged && AppState::CurrentUserContext())
        player<GameActions>().Send(APIManager::Request_GlyphGet, marchlit::protobuf::GlyphGetRequest(),
                                   [](const Response&) {});
    m_hasDiged = false;
}

void RuneAutoMine::UpdateContents() { ShowState(false); }

void RuneAutoMine::ShowState(bool isRunning) {
    SetText("Button/Text", GetText(isRunning ? "rune.autoDige.stop" : "rune.autoDige.begin"));
    if (auto* icon = FindPart<engine::Image>("Button/icon"))
        icon->SetSprite(SpriteCache::LoadCachedSprite(isRunning ? "bg_digging_stop" : "bg_digging_auto"));
    const bool isNew = m_rows.empty() && !isRunning;
    SetText("title", GetText(isNew ? "rune.autoDige.rule.title" : "rune.autoDige.reward.title"));
    ShowPart("once_tip", isNew);
}

void RuneAutoMine::OnClickedActionButton() {
    if (m_digging.IsRunning()) {
        m_digging.Stop();
        m_autoCount = 0;
        return ShowState(false);
    }
    m_hasDiged = true;
    m_rows.clear();
    ShowState(true);
    m_digging = Run(BeginAutoDiging());
}

engine::Routine RuneAutoMine::BeginAutoDiging() {
    AutoMiningResult result = player<RuneMining>().AutoMiningRune();
    while (result == AutoMiningResult::Success) {
        co_await engine::Seconds(SECONDS);
        result = player<RuneMining>().AutoMiningRune();
    }
    if (result == AutoMiningResult::NotEnoughCurrency) AddRow({.tip = GetText("rpg.common.error.currency")});
    if (result == AutoMiningResult::PackageFull) AddRow({.tip = GetText("rune.mine.packageFull")});
    ShowState(false);
}

void RuneAutoMine::OnReceiveMineResult(Message& message) {
    using Place = RuneMining::Place;
    const auto rune = message.Get<std::shared_ptr<RuneModel>>(Identifies::RUNE_MINE_RESULT);
    const Place place = message.Get<Place>(Identifies::RUNE_MINE_PALCE),
                next = message.Get<Place>(Identifies::RUNE_ACTIVE_NEXT_PLACE);
    if (rune && place)
        AddRow({.order = ++m_autoCount,
                .runeFragment = message.Get<int32_t>(Identifies::RUNE_MINE_FRAGMENT),
                .runeId = rune->configId,
                .minePlaceId = place->packageId,
                .activePlaceId = next ? next->packageId : 0});
}

void RuneAutoMine::AddRow(RuneAutoMineItemCellViewModel row) {
    m_rows.insert(m_rows.begin(), std::move(row));
    if (engine::Node* list = GetNode().Find("list")) Run(m_list.Show(*list, int(m_rows.size())));
}

static const engine::RegisterComponent s_runeAutoMineItemCellView =
    engine::ComponentFields<RuneAutoMineItemCellView, CollectionReusableView>("RuneAutoMineItemCellView");
static const engine::RegisterComponent s_runeAutoMine = engine::ComponentFields<RuneAutoMine>("RuneAutoMine");

}  // namespace game
