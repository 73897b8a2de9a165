/*
 * Lets the player pick several unlocked pieces and hands them to GearSellBox together.
 * UpdateContents gathers them in m_offered, and the star filter narrows that to m_shown. m_chosen
 * holds the ids picked by the filter, the set toggle or a tap on a cell, and each of these ends in
 * ShowChoice, which redraws grid and button. The window closes once a sale is completed.
 */
#include "gear/views/gear_selling_pack.h"

#include <algorithm>

#include "app/color_util.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/views/gear_sell_box.h"
#include "player/dialogs.h"
#include "player/user_model.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/buttons/button_com.h"
#include "ui/own_page.h"
#include "ui/widgets/dropdown_com.h"

namespace game {
namespace {

constexpr const char *FILTER = "fillRute/starDropdown", *SETS = "fillRute/equipmentSelector/state",
                     *SELL_ALL = "ButtonSell";
// The filter gets seven options, 0 to 6, so that an option's index is also its star limit.
constexpr int MOST_STARS = 6;

}  // namespace

void GearSellingPack::OpenAlert() {
    AlertPageModel alert{.title = GetText("gear.sell.title"), .range = {0, -23, 690, 1000}};
    alert.frameAnchorMin = {0.04f, 0.07f};
    alert.frameAnchorMax = {0.96f, 0.93f};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "GearSellingPack";
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::GEAR_SELLING);
}

void GearSellingPack::OnActivate() {
    BaseAlertComponent::OnActivate();
    Listen<&GearSellingPack::OnSold>(MessageType::View_GearSellCompleted);
    BindClick(SELL_ALL, [this] { OnClickedSellButton(); });
    BindClick("ButtonCancel", [this] { CloseOwnPage(GetNode()); });
    BindClick(SETS, [this] { OnClickSelectContain(); });
}

void GearSellingPack::UpdateContents() {
    m_offered = AppState::CurrentUserContext()->model().OwnedGears;
    // Locked pieces drop out here, before anything can be chosen, so neither the filter nor the
    // toggle can pick them.
    std::erase_if(m_offered, [](const auto& gear) { return gear->LockStatus; });
    std::ranges::stable_sort(m_offered, &GearController::GearBackPackComparer);
    if (auto* filter = FindPart<DropdownCom>(FILTER)) {
        std::vector<engine::Dropdown::Option> options;
        for (int stars = 0; stars <= MOST_STARS; ++stars)
            options.push_back({.text = GetText(fmt::format("gear.star.{}", stars)), .image = nullptr});
        // The old handler goes before options and value change, and the new one comes after, so
        // neither step starts a filter run. The call at the end does that once, even without a
        // dropdown.
        filter->GetOnValueChanged().RemoveAll();
        filter->SetOptions(std::move(options));
        filter->SetValue(0);
        filter->GetOnValueChanged().Add([this](int stars) { OnValuedChanged(stars); });
    }
    OnValuedChanged(0);
}

int GearSellingPack::GetStars() const {
    const auto* filter = FindPart<DropdownCom>(FILTER);
    return filter ? filter->GetValue() : 0;
}

// The first option shows everything and chooses nothing.
void GearSellingPack::OnValuedChanged(int stars) {
    // A new filter starts afresh: pieces tapped by hand and the set toggle are forgotten.
    m_isSelectedContain = false;
    m_chosen.clear();
    // With option 3, pieces of up to three stars are chosen at once, except those of a set, which
    // are left to the toggle or a tap.
    for (const auto& gear : m_offered)
        if (stars > 0 && gear->GearStarLevel <= stars && !gear->IsPartOfSet())
            m_chosen.insert(gear->InstanceID);
    ShowPieces(stars);
}

void GearSellingPack::OnClickSelectContain() {
    m_isSelectedContain = !m_isSelectedContain;
    // Only set pieces within the current filter are touched. Switching off also drops those that
    // were tapped by hand.
    for (const auto& gear : m_shown) {
        if (!gear->IsPartOfSet()) continue;
        if (m_isSelectedContain)
            m_chosen.insert(gear->InstanceID);
        else
            m_chosen.erase(gear->InstanceID);
    }
    ShowPieces(GetStars());
}

void GearSellingPack::ShowPieces(int stars) {
    m_shown = m_offered;
    std::erase_if(m_shown, [stars](const auto& gear) { return stars > 0 && gear->GearStarLevel > stars; });
    ShowPart("fillRute/equipmentSelector/state/bg/stateImage", m_isSelectedContain);
    ShowPart("content/EmptyTip", m_shown.empty());
    ShowChoice();
}

void GearSellingPack::ShowChoice() {
    if (engine::Node* content = GetNode().Find("content")) Run(m_grid.Show(*content, int(m_shown.size())));
    const auto* button = FindPart<ButtonCom>(SELL_ALL);
    if (!button) return;
    // Only the colours change. A press with nothing chosen still reaches OnClickedSellButton,
    // which answers with a tip.
    const bool isAnyChosen = !m_chosen.empty();
    if (auto* text = button->GetNode().Find<engine::Text>("Text"))
        text->SetColor(ColorUtil::HexColor(isAnyChosen ? "#FFFFFFFF" : "#999999FF"));
    if (auto* image = button->GetNode().Get<engine::Image>())
        image->SetColor(ColorUtil::HexColor(isAnyChosen ? "#FFFFFFFF" : "#808080FF"));
}

void GearSellingPack::FillCell(GearBackpackItemCellView& cell, int place) {
    // The place is below m_shown.size(), the count that ShowChoice gives the grid, so m_shown must
    // not change without a new Show.
    const auto& gear = m_shown[size_t(place)];
    cell.UpdateContent({.gear = gear,
                        .isSelected = m_chosen.contains(gear->InstanceID),
                        .isSelling = true,
                        .clickedAction = [this, id = gear->InstanceID] {
                            // erase returns 0 when the id wasn't chosen, and then it is added: one
                            // tap chooses, the next takes back.
                            if (m_chosen.erase(id) == 0) m_chosen.insert(id);
                            ShowChoice();
                        }});
}

void GearSellingPack::OnClickedSellButton() {
    std::vector<std::string> pieces;
    // Walking m_offered keeps the sorted order for the ids handed over.
    for (const auto& gear : m_offered)
        if (m_chosen.contains(gear->InstanceID)) pieces.push_back(gear->InstanceID);
    if (pieces.empty()) return ShowTips("gear.sell.noneSelect");
    GearSellBox::OpenAlert(std::move(pieces));
}

// Names its own tag because the sell box may still be open with its receipt.
void GearSellingPack::OnSold(Message&) { BaseAlert::CloseAlert(AlertTagIdentifies::GEAR_SELLING); }

static const engine::RegisterComponent s_gearSellingPack =
    engine::ComponentFields<GearSellingPack>("GearSellingPack");

}  // namespace game
