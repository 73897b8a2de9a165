#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "pets/pet_model.h"
#include "pets/pet_texts.h"
#include "pets/pet_upgrades.h"
#include "pets/views/pet_tab_view.h"
#include "player/currency_type.h"
#include "player/stored_rows.h"
#include "player/wallet.h"
#include "proto/pets_config.pb.h"
#include "storage/column.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"
#include "ui/collection/row_list.h"

namespace game {
struct PetVariationItemCellViewModel {
    bool variationOpen = false, lockState = false;
    int32_t openLevel = 0;  // the star that opens it
    int32_t variationId = 0;
    std::function<void()> clickedLockEvent;
};

// A gift that a pet has drawn by chance, with the lock that keeps it; or the star that opens its place.
class PetVariationItemCellView : public CollectionViewCell {
  public:
    void UpdateContents(const PetVariationItemCellViewModel& model) {
        const bool isOpen = model.variationOpen;
        ShowPart("openState", isOpen);
        ShowPart("closeState", !isOpen);
        SetText(isOpen ? "openState/desc" : "closeState/desc",
                isOpen ? PetTexts::GetPetAttirbuteDescString(model.variationId)
                       : GetText("pet.evolve.closeDesc", model.openLevel));
        if (auto* ground = GetNode().Find<engine::Image>("openState"))
            ground->SetSprite(SpriteCache::GetSprite(model.lockState ? "row_things_ready" : "row_things"));
        if (auto* image = GetNode().Find<engine::Image>("openState/lockButton/Image"))
            image->SetSprite(SpriteCache::LoadCachedSprite(model.lockState ? "icon_petskill_lock"
                                                                           : "icon_petskill_unlock"));
        BindClick("openState/lockButton", model.clickedLockEvent);
    }
};

// What a pet has drawn by chance. The player keeps what he likes, and draws the rest anew for gems.
class PetVariationContentView : public PetTabView {
  public:
    void OnActivate() override {
        PetTabView::OnActivate();
        BindClick("refreshButton", [this] { OnClickedRefreshButton(); });
    }
    void OnDeactivate() override {
        PetTabView::OnDeactivate();
        StopRoutines();
    }

  protected:
    void ShowPet(PetModel& shown) override {
        m_viewModels.clear();
        const Column stars(shown.Config()->petrandomattributeneedstarlevel());
        for (int k = 0; k < std::min(stars.Count(), PetVariationModel::MAX_PET_PROPERTY_COUNT); ++k) {
            const PetVariationModel::Slot& slot = shown.variationModel[k];
            m_viewModels.push_back({slot.openState, slot.lockState, stars.Get(k), slot.attritebuteId,
                                    [this, k, locks = !slot.lockState] { SetLock(k, locks); }});
        }
        Run(m_rows.Show(GetNode(), int(m_viewModels.size())));
        auto* button = GetNode().Find<CommonButton>("refreshButton");
        if (!button) return;
        const CurrencyPriceModel price = PetUpgrades::GetRefreshVariationPrice(shown);
        const bool canChange = price[CurrencyType::GEM] > 0;
        button->GetNode().SetActive(canChange);
        ShowPart("kept", !canChange);
        if (canChange) ShowPriceButton(*button, {.title = GetText("pet.gift.refreshDesc"), .price = price});
    }

  private:
    void SetLock(int order, bool locks) {
        const std::shared_ptr<PetModel> shown = pet();
        if (!shown || !shown->variationModel.SetLockState(order, locks)) return;
        SaveRow(AppState::CurrentUserContext()->model(), *shown);
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_Pet_LockVaration_Success)
                                       .Add(Identifies::PET_LOCK_VARIATION_MODEL, shown));
        ShowPet(*shown);
    }

    void OnClickedRefreshButton() {
        if (!pet()) return;
        const CurrencyPriceModel price = PetUpgrades::GetRefreshVariationPrice(*pet());
        player<Wallet>().AffordSpendCurrencyWithSubmit(price, [shown = pet(), price] {
            if (player<PetUpgrades>().RefreshVariation(*shown))
                MessageCenter::SendMessage(TypableMessage(MessageType::Model_Pet_RefreshVariation_Success)
                                               .Add(Identifies::PET_REFRESH_VARIATION_MODEL, shown)
                                               .Add(Identifies::PURCHASE_PRICE, price));
        });
    }

    std::vector<PetVariationItemCellViewModel> m_viewModels;
    RowList m_rows{{.cell = "PetVariationItemCellView", .height = 84, .space = 10},
                   RowList::FillWith<PetVariationItemCellView>(
                       [this](auto& cell, int row) { cell.UpdateContents(m_viewModels[size_t(row)]); })};
};

static const engine::RegisterComponent s_petVariationItemCellView =
    engine::ComponentFields<PetVariationItemCellView>("PetVariationItemCellView");
static const engine::RegisterComponent s_petVariationContentView =
    engine::ComponentFields<PetVariationContentView>("PetVariationContentView");

}  // namespace game
