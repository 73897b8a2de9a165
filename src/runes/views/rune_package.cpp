#include <algorithm>
#include <vector>

#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "battle/views/pet_cells.h"
#include "battle/views/pve_class_cell_view.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "home/door.h"
#include "player/dialogs.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "runes/rune_controller.h"
#include "runes/rune_model.h"
#include "runes/rune_texts.h"
#include "runes/rune_upgrades.h"
#include "runes/views/rune_info.h"
#include "runes/views/rune_package_item_cell_view.h"
#include "runes/views/rune_synthesis.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

constexpr int32_t QUALITY_ALL = 0;

AlertPageModel GenAlertPageModel() {
    AlertPageModel alert{
        .title = GetText("rune.package.title", AppState::CurrentUserContext()->model().otherRuneModels.size(),
                         player<RuneController>().GetMaxRunePackageCount()),
        .range = {0, -30, 690, 1100}};
    alert.frameAnchorMin = {0.04f, 0.15f};
    alert.frameAnchorMax = {0.96f, 0.92f};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "RunePackage";
    return alert;
}

// Each step of the larger bag has a price of its own.
void AskToExtend() {
    const RuneUpgrades& upgrades = player<RuneUpgrades>();
    if (upgrades.ExtendTimeFulled()) return;
    const CurrencyPriceModel price = upgrades.GetExtendPackagePrice();
    Dialogs::Current().Ask({.title = GetText("rune.extend.title"),
                            .text = GetText("rune.extend.sure.desc", upgrades.GetExtendPakcageCount()),
                            .yes =
                                [price] {
                                    if (price.enabledCurrencyTypes().empty()) return;
                                    const int32_t currency = price.enabledCurrencyTypes().front();
                                    player<Wallet>().WhetherNeedsAskToBuyCurrency(
                                        currency, price[currency],
                                        [] { player<RuneUpgrades>().ExtendPackage(); });
                                },
                            .price = price});
}

}  // namespace

// The rune bag: all runes that no hero wears, or those of one quality.
class RunePackage : public BaseAlertComponent {
  public:
    static void OpenAlert() { BaseAlert::ShowAlert(GenAlertPageModel(), AlertTagIdentifies::RUNE_PACKAGE); }

    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&RunePackage::OnReloadView>(
            MessageType::Model_Rune_ExtendPackage_Success, MessageType::Model_Rune_ExpChange,
            MessageType::Model_Rune_LevelChange, MessageType::Model_Rune_LockSuccess);
        BindClick("bottom/ButtonExtended", &AskToExtend);
        BindClick("bottom/ButtonSynthesis", [] { RuneSynthesis::OpenAlert(nullptr); });
    }

    using BaseAlertComponent::UpdateContents;
    void UpdateContents() override {
        const bool isWhole = m_selectedQuality == QUALITY_ALL;
        m_runes = AppState::CurrentUserContext()->model().otherRuneModels;
        std::erase_if(m_runes, [&](const auto& rune) {
            return !rune->IsKnown() || (!isWhole && rune->quality() != m_selectedQuality);
        });
        std::ranges::stable_sort(m_runes, &RuneOrder::InPackage);
        if (engine::Node* row = GetNode().Find("quality"))
            ShowCells<PVEClassCellView>(*row, "PVEClassCell",
                                        ListPetQualityTabs(m_selectedQuality, [this](int32_t quality) {
                                            m_selectedQuality = quality;
                                            UpdateContents();
                                        }));
        SetText("header/Text", RuneTexts::GetRuneQualityText(m_selectedQuality));
        const int places = isWhole ? player<RuneController>().GetMaxRunePackageCount() : 0;
        if (engine::Node* content = GetNode().Find("content"))
            Run(m_grid.Show(*content, std::max(places, int(m_runes.size()))));
        ShowPart("content/EmptyTip", !isWhole && m_runes.empty());
        ShowPart("bottom/ButtonExtended", !player<RuneUpgrades>().ExtendTimeFulled());
    }

  private:
    void FillCell(RunePackageItemCellView& cell, int place) const {
        if (size_t(place) >= m_runes.size()) return cell.UpdateContent({});
        const auto rune = m_runes[size_t(place)];
        cell.UpdateContent({.rune = rune, .clickEvent = [rune] { RuneInfo::OpenAlert(rune, false); }});
    }
    void OnReloadView(Message&) {
        UpdateContents();
        MessageCenter::SendMessage(TypableMessage(MessageType::View_UpdateAlertTitle, this)
                                       .Add(Identifies::ALERT_TITLE, GenAlertPageModel().title)
                                       .Add(Identifies::ALERT_TEMPLATE_NAME, std::string("RunePackage")));
    }

    int32_t m_selectedQuality = QUALITY_ALL;
    std::vector<std::shared_ptr<RuneModel>> m_runes;
    CellGrid m_grid{RUNE_GRID, CellGrid::FillWith<RunePackageItemCellView>(
                                   [this](auto& cell, int place) { FillCell(cell, place); })};
};

static const Door s_runePackageDoor(Place::RuneBag, &RunePackage::OpenAlert);
static const engine::RegisterComponent s_runePackage = engine::ComponentFields<RunePackage>("RunePackage");

}  // namespace game
