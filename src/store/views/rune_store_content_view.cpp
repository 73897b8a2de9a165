#include <algorithm>
#include <vector>

#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "player/user_texts.h"
#include "proto/runes_config.pb.h"
#include "runes/rune_texts.h"
#include "runes/rune_upgrades.h"
#include "runes/views/rune_store_item_cell_view.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "store/views/shelf_grid.h"
#include "ui/base_view.h"

namespace game {

// The runes that the market sells for fragments: always the same ones.
class RuneStoreContentView : public BaseView {
  public:
    void OnActivate() override {
        BaseView::OnActivate();
        Listen<&RuneStoreContentView::OnPurchaseSuccess>(MessageType::Model_Rune_PurchaseSuccess);
        Show();
    }

  private:
    using Row = Torvane::Game::PBGlyphShopConfig;

    void Show() {
        m_rows.clear();
        for (const Row& row : GetAllConfigs<Row>()) m_rows.push_back(&row);
        std::ranges::stable_sort(m_rows, {}, [](const Row* row) { return row->glyphshoporderid(); });
        Run(m_cells.Show(GetNode(), int(m_rows.size())));
    }
    void OnPurchaseSuccess(Message&) {
        Show();
        ShowTips("rune.shop.purchaseSuccess");
    }
    static void ShowRune(RuneStoreItemCellView& cell, const Row& row) {
        RuneStoreItemCellViewModel rune{.runeId = row.glyphid()};
        rune.price.Set(CurrencyType::RuneFragmment, row.buyglyphneedcurrencynum());
        rune.purchaseEvent = [order = row.glyphshoporderid()] { player<RuneUpgrades>().PurchaseRune(order); };
        cell.UpdateContent(rune);
        if (auto* line = cell.GetNode().Find<engine::Text>("unlock/line")) line->SetText(GetLine(row));
    }
    // What the rune does for a hero. Who isn't far enough for it reads when he will be.
    static std::string GetLine(const Row& row) {
        const int32_t needed = row.buyglyphneedplayerlevel();
        if (AppState::CurrentUserContext()->model().UserLevel() < needed)
            return fmt::format("<color=#ffd45a>{}</color>", GetText("market.rune.level", needed));
        const auto* rune = GetConfig<Torvane::Game::PBGlyphConfig>(row.glyphid());
        if (!rune) return "";
        const Column attributes(rune->attributeid());
        if (attributes.IsEmpty()) return RuneTexts::GetRuneSkillName(*rune);
        const int32_t attribute = attributes.Get(0);
        return fmt::format(
            "{} {}", UserTexts::GetAttributeName(attribute),
            UserTexts::GetPropertyValueString(attribute, Column(rune->attributevalue()).Get(0)));
    }

    std::vector<const Row*> m_rows;
    ShelfGrid m_cells{"RuneStoreItemCellView",
                      CellGrid::FillWith<RuneStoreItemCellView>([this](auto& cell, int place) {
                          if (size_t(place) < m_rows.size()) ShowRune(cell, *m_rows[size_t(place)]);
                      })};
};

static const engine::RegisterComponent s_runeStoreContentView =
    engine::ComponentFields<RuneStoreContentView>("RuneStoreContentView");

}  // namespace game
