#include "app/app_state.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "levelmap/stage_progress.h"
#include "proto/explore_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "store/item_store_controller.h"
#include "store/views/refresh_button.h"
#include "store/views/shelf_grid.h"
#include "store/views/store_item_cell_view.h"
#include "ui/base_view.h"

namespace game {
namespace {

// How often the journeys' shop sells it, and for how many stars.
std::optional<StoreItemCellView::Limit> FindLimit(const StoreItemModel& offer) {
    if (offer.Type() != StoreItemType::Currency_Explore) return {};
    const auto* row = GetConfig<Torvane::Game::PBExploreShopConfig>(offer.packageID);
    if (!row) return {};
    StoreItemCellView::Limit limit{.purchaseLimit = row->currencypurchaselimit()};
    const Column needed(row->needstars());
    if (needed.Count() == 2 && !player<StageProgress>().CheckStageStarEnough(needed.Get(1), needed.Get(0)))
        limit.condition = GetText("adventure.store.condition",
                                  StageProgress::GetStageDifficultName(needed.Get(0)), needed.Get(1));
    return limit;
}

}  // namespace

// What one shop of the market offers just now, and the button that brings new offers: free when its time is
// over, for gems before. The template says which shop it is.
class StoreContentView : public BaseView {
  public:
    int32_t shop = 0;

    void OnActivate() override {
        BaseView::OnActivate();
        Listen<&StoreContentView::ShowOffers>(MessageType::Shop_BuyItemSuccess,
                                              MessageType::Model_CurrencyChanged);
        if (GetShop() == Shop::Guild)
            Listen<&StoreContentView::ShowSoldByGuild>(MessageType::Model_Guild_BuyShopItem_Success);
        Repeat<&StoreContentView::OnTick>(RefreshButton::TICK);
        if (GetShopRules(GetShop()).refreshPrice > 0)
            BindClick(RefreshButton::PATH, [this] { player<ItemStoreController>().Refresh(GetShop()); });
        ShowOffers();
    }
    void OnStart() override { player<ItemStoreController>().OnShopOpened(GetShop()); }

  private:
    Shop GetShop() const { return Shop(shop); }

    void ShowOffers() {
        m_offers = player<ItemStoreController>().GetOffers(GetShop());
        Run(m_cells.Show(GetNode(), int(m_offers.size())));
        ShowPart("nothing", m_offers.empty());
        RefreshButton::Show(GetNode(), GetShop());
    }

    void ShowSoldByGuild(Message& message) {
        StoreItemCellView::ShowBought(message.Get<StoreItemModel>(Identifies::GUILD_STORE_ITEM));
    }

    // New offers come without a word when a week or a time is over.
    void OnTick() {
        if (!AppState::CurrentUserContext()) return;
        if (player<ItemStoreController>().GetOffers(GetShop()) != m_offers) return ShowOffers();
        RefreshButton::Show(GetNode(), GetShop());
    }

    ItemStoreController::Offers m_offers;
    ShelfGrid m_cells{"StoreItemCell", CellGrid::FillWith<StoreItemCellView>([this](auto& cell, int place) {
                          if (size_t(place) >= m_offers.size()) return;
                          const StoreItemModel& offer = *m_offers[size_t(place)];
                          cell.UpdateContent(offer, FindLimit(offer));
                      })};
};

static const engine::RegisterComponent s_storeContentView =
    engine::ComponentFields<StoreContentView>("StoreContentView").Field("shop", &StoreContentView::shop);

}  // namespace game
