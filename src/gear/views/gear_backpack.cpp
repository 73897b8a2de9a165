#include "gear/views/gear_backpack.h"

#include <algorithm>

#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "battle/views/pve_class_cell_view.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "gear/gear_bag_extension.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/views/gear_detail_com.h"
#include "gear/views/gear_selling_pack.h"
#include "home/door.h"
#include "player/user_model.h"
#include "player/user_texts.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

constexpr const char *SELL = "bottom/ButtonSell", *EXTEND = "bottom/ButtonExtended";
constexpr int32_t LEVEL_TO_SELL = 15;
constexpr float EDGE = 3, CLASSES = 80, BUTTONS = 118;  // around the pieces
constexpr size_t FEW = 12;                              // pieces that leave room for the smith below them

const UserModel& GetUser() { return AppState::CurrentUserContext()->model(); }

std::vector<std::shared_ptr<GearModel>> ListPieces(int32_t classTypeId) {
    std::vector<std::shared_ptr<GearModel>> pieces = GetUser().OwnedGears;
    std::erase_if(pieces, [classTypeId](const auto& gear) {
        return classTypeId != 0 && gear->AllowedClass != 0 && gear->AllowedClass != classTypeId;
    });
    std::ranges::stable_sort(pieces, &GearController::GearBackPackComparer);
    return pieces;
}

}  // namespace

AlertPageModel GearBackpack::GenAlertPageModel() {
    AlertPageModel alert{.title = GetText("gear.backpack.title", GetUser().OwnedGears.size(),
                                          player<GearController>().MaxGearPackageCount()),
                         .range = {0, -30, 690, 1100}};
    alert.frameAnchorMin = {0.04f, 0.15f};
    alert.frameAnchorMax = {0.96f, 0.92f};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "GearBackpack";
    return alert;
}

void GearBackpack::OpenAlert() {
    BaseAlert::ShowAlert(GenAlertPageModel(), AlertTagIdentifies::GEAR_BACKPACK);
}

void GearBackpack::OnActivate() {
    BaseAlertComponent::OnActivate();
    Listen<&GearBackpack::OnReloadView>(
        MessageType::Model_SellGear_Success, MessageType::Model_ExtendedPackSlotSuccess,
        MessageType::View_GearSellCompleted, MessageType::Gear_ChangeLockState_Success);
    BindClick(SELL, &GearSellingPack::OpenAlert);
    BindClick(EXTEND, [] { player<GearBagExtension>().AskToExtend(); });
}

void GearBackpack::UpdateContents() {
    m_pieces = ListPieces(m_selectedClassTypeId);
    if (engine::Node* row = GetNode().Find("classType"))
        ShowCells<PVEClassCellView>(
            *row, "PVEClassCell",
            ListClassTabs(m_selectedClassTypeId, [this](int32_t id) { OnClickSelectionButton(id); }));
    SetText("Grid/Text", UserTexts::GetClassTypeName(m_selectedClassTypeId));

    const bool isWhole = m_selectedClassTypeId == 0;
    const bool canSell = isWhole && GetUser().UserLevel() >= LEVEL_TO_SELL;
    // Free places belong to the whole bag, not to a class.
    const int places = isWhole ? player<GearController>().MaxGearPackageCount() : 0;
    if (engine::Node* content = GetNode().Find("content")) {
        content->SetOffsets({-EDGE, canSell ? BUTTONS : EDGE}, {EDGE, -CLASSES});
        Run(m_grid.Show(*content, std::max(places, int(m_pieces.size()))));
    }
    ShowPart("content/EmptyTip", !isWhole && m_pieces.empty());
    ShowPart("content/smith", !isWhole && !m_pieces.empty() && m_pieces.size() <= FEW);
    ShowPart(SELL, canSell);
    ShowPart(EXTEND, canSell && player<GearBagExtension>().CanExtend());
}

void GearBackpack::FillCell(GearBackpackItemCellView& cell, int place) const {
    if (size_t(place) >= m_pieces.size()) return cell.UpdateContent({});
    const auto gear = m_pieces[size_t(place)];
    cell.UpdateContent({.gear = gear, .clickedAction = [gear] {
                            GearDetailCom::OpenGearDetailAlert(GearDetailCom::GenDetailComModel(gear), false);
                        }});
}

void GearBackpack::OnClickSelectionButton(int32_t classTypeId) {
    m_selectedClassTypeId = classTypeId;
    UpdateContents();
}

void GearBackpack::OnReloadView(Message&) {
    UpdateContents();
    MessageCenter::SendMessage(TypableMessage(MessageType::View_UpdateAlertTitle, this)
                                   .Add(Identifies::ALERT_TITLE, GenAlertPageModel().title)
                                   .Add(Identifies::ALERT_TEMPLATE_NAME, std::string("GearBackpack")));
}

static const Door s_gearBackpackDoor(Place::GearBag, &GearBackpack::OpenAlert);
static const engine::RegisterComponent s_gearBackpack = engine::ComponentFields<GearBackpack>("GearBackpack");

}  // namespace game
