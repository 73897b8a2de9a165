/*
 * Asks before gear is sold, then shows what it brought. OpenAlert puts the ids into a model, and
 * UpdateContents copies them to m_pieces and shows the sure price and the possible material.
 * OnClickedSure only sends a request; the pieces are sold in the answer to it, through SellGears.
 * After that the same box serves as a receipt, and View_GearSellCompleted tells the views that
 * opened it.
 */
#include "gear/views/gear_sell_box.h"

#include <algorithm>

#include "app/message_center.h"
#include "app/texts.h"
#include "assets/item_icons.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/gear_sales.h"
#include "gear/gear_stats.h"
#include "net/api_manager.h"
#include "player/game_actions.h"
#include "proto/messages.pb.h"
#include "storage/save_scope.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/icons/item_star_icon_with_background_view.h"
#include "ui/icons/items_layout_view.h"
#include "ui/own_page.h"

namespace game {
namespace {

using Amounts = GearSales::Amounts;

const ViewParameters ICON_LOOK{104, 104, 24, 24, 5, 17};

struct GearSellBoxAlertModel : BaseAlertComModel {
    std::vector<std::string> pieces;
};

// Amounts of zero or less get no icon, so the places in the row count positive amounts only.
void ShowAmounts(ItemsLayoutView* row, const Amounts& amounts) {
    ItemsLayoutView::ItemModels icons;
    for (const auto& [currency, amount] : amounts)
        if (amount > 0) icons.push_back(ItemIcons::GenerateItemStarIcon_Currency(currency, amount));
    if (row) row->UpdateLayoutContent(icons, ICON_LOOK);
}

Amounts SellGears(const std::vector<std::string>& pieces) {
    // Lives until the return, so all sales of the loop fall within one scope.
    const SaveScope scope(AppState::CurrentUserContext()->UserId());
    Amounts received;
    for (const std::string& id : pieces)
        Util::AddSecondDictionaryIntoFirst(received, player<GearSales>().SellGear(id));
    return received;
}

}  // namespace

void GearSellBox::OpenAlert(std::vector<std::string> pieces) {
    // Decides the height below, 650 with room for material or 460 without. It must be asked before
    // pieces is moved into the model.
    const bool isMaterialPossible = std::ranges::any_of(
        pieces, [](const std::string& id) { return !player<GearSales>().GetGearBackMaterial(id).empty(); });
    auto shown = std::make_shared<GearSellBoxAlertModel>();
    shown->pieces = std::move(pieces);
    AlertPageModel alert{.title = GetText("gear.sellBox.title"),
                         .range = {0, 0, 630, isMaterialPossible ? 650.0f : 460.0f}};
    alert.frameAnchorMin = {0.04f, 0.2f};
    alert.frameAnchorMax = {0.96f, 0.8f};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "GearSellBox";
    alert.model = shown;
    alert.ignoreReloadTitle = true;
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::GEAR_SELL_BOX);
}

void GearSellBox::OnActivate() {
    BaseAlertComponent::OnActivate();
    BindClick("ButtonSell", [this] { OnClickedSure(); });
    BindClick("ButtonCancel", [this] { CloseOwnPage(GetNode()); });
    BindClick("ButtonOk", [this] { CloseOwnPage(GetNode()); });
}

void GearSellBox::UpdateContents() {
    const auto shown = GetModel<GearSellBoxAlertModel>();
    if (!shown) return;
    m_pieces = shown->pieces;
    ShowState(false);

    // Material comes back only by luck: from one of the pieces at least, from all of them at best.
    const GearSales& sales = player<GearSales>();
    Amounts price, least, most;
    for (const std::string& id : m_pieces) {
        Util::AddSecondDictionaryIntoFirst(price, sales.GetGearCurrency(id));
        for (const auto& [currency, amount] : sales.GetGearBackMaterial(id)) {
            // A zero would pull the least amount down and add an entry to most that has no icon,
            // shifting the places counted below.
            if (!(amount > 0)) continue;
            // If two pieces can give 3 and 5 of the same material, least becomes 3 and most 8,
            // shown as 3~8.
            least[currency] = least.contains(currency) ? std::min(least[currency], amount) : amount;
            most[currency] += amount;
        }
    }
    ShowAmounts(FindPart<ItemsLayoutView>("rewards/rewardList"), price);
    ShowMaterials(!most.empty());
    auto* materials = FindPart<ItemsLayoutView>("randomRewards/rewardList");
    ShowAmounts(materials, most);
    int place = 0;
    // Walks most in the same order as ShowAmounts did, so the counted place belongs to the icon of
    // this currency.
    for (const auto& [currency, amount] : most) {
        const std::string item = fmt::format("item_{}", place++);
        auto* icon = materials ? materials->GetNode().Find<ItemStarIconWithBackgroundView>(item) : nullptr;
        // When only one piece can give this material, both ends are equal and the icon keeps its
        // plain number.
        if (icon && icon->CurrencyText() && least[currency] != amount)
            icon->CurrencyText()->SetText(least[currency].ToString() + "~" + amount.ToString());
    }
}

void GearSellBox::ShowState(bool isSold) {
    SetText("desc", GetText(isSold ? "gear.sellBox.desc.get" : "gear.sellBox.desc"));
    ShowPart("ButtonOk", isSold);
    ShowPart("ButtonSell", !isSold);
    ShowPart("ButtonCancel", !isSold);
}

// Without them, what is sure has all the room.
void GearSellBox::ShowMaterials(bool isShown) {
    // The sure rewards end 124 + 206 = 330 above the bottom while material is shown, and 124 above
    // it otherwise.
    constexpr float SIDE = 14, TOP = 64, BUTTONS = 124, MATERIALS = 206;
    ShowPart("randomRewards", isShown);
    if (engine::Node* sure = GetNode().Find("rewards"))
        sure->SetOffsets({SIDE, BUTTONS + (isShown ? MATERIALS : 0)}, {-SIDE, -TOP});
}

void GearSellBox::OnClickedSure() {
    // A second press while the answer is awaited does nothing. After a yes the flag stays set, as
    // the sell button is gone by then.
    if (m_isAsked) return;
    m_isAsked = true;
    marchlit::protobuf::GearSellRequest request;
    for (const std::string& id : m_pieces)
        if (const auto gear = player<GearController>().FindGearModelByInstanceId(id))
            *request.add_gears() = gear->ConvertToProtoBuffer();
    // With the server's yes the sale also happens without this box; after a no he may try again.
    player<GameActions>().Send(
        APIManager::Request_GearSell, request,
        [self = engine::Ref(this), pieces = m_pieces](const Response& response) {
            // The box may be closed before the answer comes, so self is checked before use and the
            // ids travel in the lambda's own copy.
            if (!response.isSuccess && self) self->m_isAsked = false;
            if (!response.isSuccess || !AppState::CurrentUserContext()) return;
            // Sells before the message goes out, so that listeners find the gear already sold.
            const Amounts received = SellGears(pieces);
            if (self) self->ShowReceived(received);
            MessageCenter::SendMessage(TypableMessage(MessageType::View_GearSellCompleted, self.Get()));
            player<GearStats>().CheckGearStatsData();
        });
}

void GearSellBox::ShowReceived(const Amounts& received) {
    // Now the amounts are certain, so everything received goes into the one list and the range of
    // material disappears.
    ShowState(true);
    ShowMaterials(false);
    ShowAmounts(FindPart<ItemsLayoutView>("rewards/rewardList"), received);
}

static const engine::RegisterComponent s_gearSellBox = engine::ComponentFields<GearSellBox>("GearSellBox");

}  // namespace game
