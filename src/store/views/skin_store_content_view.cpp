#include "app/app_state.h"
#include "app/message.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/views/skin_dressing_alert.h"
#include "player/currency_price_model.h"
#include "player/currency_type.h"
#include "proto/store_records.pb.h"
#include "skins/skin_chests.h"
#include "store/item_store_controller.h"
#include "store/views/refresh_button.h"
#include "store/views/skin_award_page.h"
#include "ui/base_view.h"
#include "ui/buttons/common_button.h"

namespace game {
namespace {

constexpr int CHESTS = 3;

}  // namespace

// A chest of skins: touching it lets the player try on what may be in it.
class StoreSkinItemView : public BaseComponent {
  public:
    void UpdateStoreChest(const SkinChests::Chest& chest) {
        SetText("content/title", GetText(chest->chestnamekey()));
        if (auto* icon = GetNode().Find<engine::Image>("content/icon"))
            icon->SetSprite(SpriteCache::GetSprite(chest->type()));
        ShowPart("content/light", chest->lighting());
        BindClick("content", [chest] { SkinDressingAlertCom::OpenAlert(*chest); });
        auto* button = GetNode().Find<CommonButton>("button");
        if (!button) return;
        CurrencyPriceModel price;
        price.Set(CurrencyType::SkinVoucher, chest->price());
        button->Init({.isAvailable = true, .isGreenBackgound = true});
        button->SetPrice(price, "FFFFFFFF", "EE6E24FF");
        Bind(button->OnClick(), [chest] { player<SkinChests>().OpenSkinChest(chest); });
    }
};

// The three chests that the market has just now.
class SkinStoreContentView : public BaseView {
  public:
    void OnActivate() override {
        BaseView::OnActivate();
        Listen<&SkinStoreContentView::OnOpenChestSuccess>(MessageType::Shop_OpenChest_Success);
        Repeat<&SkinStoreContentView::TimerText>(RefreshButton::TICK);
        BindClick(RefreshButton::PATH, [] { player<ItemStoreController>().Refresh(Shop::Skin); });
        UpdateContents();
    }
    void OnStart() override { player<ItemStoreController>().OnShopOpened(Shop::Skin); }

  private:
    void UpdateContents() {
        m_chests = player<ItemStoreController>().GetSkinChests();
        for (size_t i = 0; i < CHESTS; ++i) {
            engine::Node* cell = GetNode().Find(fmt::format("Contents/chest_{}", i));
            if (!cell) continue;
            cell->SetActive(i < m_chests.size());
            if (auto* view = cell->Get<StoreSkinItemView>(); view && i < m_chests.size())
                view->UpdateStoreChest(m_chests[i]);
        }
        RefreshButton::Show(GetNode(), Shop::Skin);
    }

    void TimerText() {
        if (!AppState::CurrentUserContext()) return;
        if (player<ItemStoreController>().GetSkinChests() != m_chests) return UpdateContents();
        RefreshButton::Show(GetNode(), Shop::Skin);
    }

    void OnOpenChestSuccess(Message& message) {
        UpdateContents();
        OpenSkinAward(message);
    }

    ItemStoreController::SkinChests m_chests;
};

static const engine::RegisterComponent s_storeSkinItemView =
    engine::ComponentFields<StoreSkinItemView>("StoreSkinItemView");
static const engine::RegisterComponent s_skinStoreContentView =
    engine::ComponentFields<SkinStoreContentView>("SkinStoreContentView");

}  // namespace game
