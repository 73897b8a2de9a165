#include "ui/alerts/message_boxes.h"

#include <algorithm>

#include "engine/base/device.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/layouts.h"
#include "engine/ui/text.h"
#include "player/currency_price_model.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/box_scene.h"
#include "ui/buttons/common_button.h"
#include "ui/icons/currency_items.h"
#include "ui/icons/item_star_icon_with_background_view.h"
#include "ui/tips/currency_tool_tips.h"
#include "ui/tips/tool_tips_page.h"
#include "ui/ui_player.h"

namespace game {
void MessageBox::Open(const char* templateName, const std::string& title, const std::string& alertTag,
                      std::shared_ptr<MessageBoxModel> alertModel, std::function<void()> closeEvent) {
    alertModel->title = title;
    AlertPageModel page = MakeStandardAlert(title, "ab_startup.ab", templateName, alertModel);
    page.hideCloseButton = alertModel->isHideCloseButton;
    page.closeEvent = std::move(closeEvent);
    BaseAlert::ShowAlert(std::move(page), alertTag, alertModel->isOverlay);
}

void MessageBox::SetupButton(const char* path, bool isGreen, Click clicked) {
    auto* button = FindPart<CommonButton>(path);
    if (!button) return;
    button->Init({.isAvailable = true, .isGreenBackgound = isGreen});
    Bind(button->OnClick(), std::move(clicked));
}

void MessageBox::SetupTwoButtons() {
    SetupButton(LEFT, false, &TwoButtonsModel::leftAction);
    SetupButton(RIGHT, true, &TwoButtonsModel::rightAction);
}

void MessageBox::ShowDescription(const std::string& desc) {
    SetText("content/desc", desc);
    auto* const scene = GetNode().Find<BoxScene>("content/scene");
    const auto shown = scene ? GetModel<MessageBoxModel>() : nullptr;
    if (shown) scene->ShowPlaceOf(shown->title);
}

void MessageBox::ShowTwoButtons(const TwoButtonsModel& shown) {
    ShowDescription(shown.desc);
    SetText(LEFT, shown.leftText);
    SetText(RIGHT, shown.rightText);
    auto *left = FindPart<CommonButton>(LEFT), *right = FindPart<CommonButton>(RIGHT);
    if (!left || !right) return;
    right->SetTitle(shown.rightTipText);
    left->Init({.isAvailable = true, .isGreenBackgound = shown.isLeftGreen});
    right->Init({.isAvailable = true, .isGreenBackgound = !shown.isLeftGreen});
}

void MessageBox::ShowCurrencies(const OrderedMap<int32_t, CustomDouble>& currencies) {
    auto* row = GetNode().Find("content/currencys");
    if (!row) return;
    const auto press = [](const ItemTouch::Model& model, engine::PointerEvent& event) {
        CurrencyToolTips::ShowSpendCurrencyToolTips(event, model.id, true, false);
    };
    UpdateCurrencyItems(*row, currencies, {.press = press, .release = [](const auto&, engine::PointerEvent&) {
                                               ToolTipsPage::Close();
                                           }});
    // More than the box is wide for are shown smaller.
    row->SetScale(std::min(1.0f, row->GetWidth() / engine::GetPreferredSize(*row).x));
}

// ----------------------------------------------------------------------------------------------- one button

void MessageBox_OneButton::OpenAlert(const std::string& title, const std::string& alertTag,
                                     MessageBox_OneButtonModel alertModel) {
    Open("MessageBox_OneButton", title, alertTag,
         std::make_shared<MessageBox_OneButtonModel>(std::move(alertModel)));
}

void MessageBox_OneButton::OnActivate() {
    SetupButton(BUTTON, true, &MessageBox_OneButtonModel::clickedAction);
    Listen<&MessageBox_OneButton::OnBackButton>(MessageType::AndroidDeviceBackbuttonPressed);
}

void MessageBox_OneButton::UpdateContents() {
    const auto shown = GetModel<MessageBox_OneButtonModel>();
    if (!shown) return;
    ShowDescription(shown->desc);
    SetText(BUTTON, shown->buttonText);
}

// Without the permission that this box asks for, the game can't go on.
void MessageBox_OneButton::OnBackButton(Message&) {
    if (BaseAlert::IsAlertOpen(AlertTagIdentifies::NEED_PERMISSION_MESSAGE_BOX))
        engine::Device::Current().Quit();
}

void MessageBox_OneButton_MiddleIcon::OpenAlert(const std::string& title,
                                                MessageBox_OneButton_MiddleIconModel alertModel) {
    Open("MessageBox_OneButton_MiddleIcon", title, AlertTagIdentifies::MESSAGE_BOX,
         std::make_shared<MessageBox_OneButton_MiddleIconModel>(std::move(alertModel)));
}

void MessageBox_OneButton_MiddleIcon::OnActivate() {
    SetupButton(BUTTON, true, &MessageBox_OneButton_MiddleIconModel::buttonAction);
}

void MessageBox_OneButton_MiddleIcon::UpdateContents() {
    const auto shown = GetModel<MessageBox_OneButton_MiddleIconModel>();
    if (!shown) return;
    ShowDescription(shown->desc);
    SetText(BUTTON, shown->buttonText);
    ShowCurrencies(shown->currencies);
}

// ---------------------------------------------------------------------------------------------- two buttons

void MessageBox_TwoButton::OpenAlert(const std::string& title, MessageBox_TwoButtonModel alertModel) {
    auto shown = std::make_shared<MessageBox_TwoButtonModel>(std::move(alertModel));
    Open("MessageBox_TwoButton", title, AlertTagIdentifies::MESSAGE_BOX, shown, shown->closeAction);
}

void MessageBox_TwoButton::OpenAlert(const std::string& title, const std::string& alertTag,
                                     MessageBox_TwoButtonModel alertModel) {
    Open("MessageBox_TwoButton", title, alertTag,
         std::make_shared<MessageBox_TwoButtonModel>(std::move(alertModel)));
}

void MessageBox_TwoButton::OnActivate() {
    SetupTwoButtons();
    Listen<&MessageBox_TwoButton::OnBackButton>(MessageType::AndroidDeviceBackbuttonPressed);
}

void MessageBox_TwoButton::UpdateContents() {
    if (const auto shown = GetModel<MessageBox_TwoButtonModel>()) ShowTwoButtons(*shown);
}

void MessageBox_TwoButton::OnBackButton(Message&) {
    if (BaseAlert::IsAlertOpen(AlertTagIdentifies::SEND_LOG_MEESAGE_BOX))
        BaseAlert::CloseAlert(AlertTagIdentifies::SEND_LOG_MEESAGE_BOX);
}

void MessageBox_TwoButton_MiddleIcon::OpenAlert(const std::string& title,
                                                MessageBox_TwoButton_MiddleIconModel alertModel) {
    Open("MessageBox_TwoButton_MiddleIcon", title, AlertTagIdentifies::MESSAGE_BOX,
         std::make_shared<MessageBox_TwoButton_MiddleIconModel>(std::move(alertModel)));
}

void MessageBox_TwoButton_MiddleIcon::OnActivate() { SetupTwoButtons(); }

void MessageBox_TwoButton_MiddleIcon::UpdateContents() {
    const auto shown = GetModel<MessageBox_TwoButton_MiddleIconModel>();
    if (!shown) return;
    ShowTwoButtons(*shown);
    ShowCurrencies(shown->currencies);
    if (shown->isPrice) MarkMissing(shown->currencies);
}

void MessageBox_TwoButton_MiddleIcon::MarkMissing(const OrderedMap<int32_t, CustomDouble>& price) {
    constexpr engine::Color MISSING{238, 110, 36, 255};
    const UiPlayer* player = UiPlayer::Current();
    int place = 0;
    for (const auto& [currency, amount] : price) {
        const std::string path = fmt::format("content/currencys/icon_{}", place++);
        const auto* icon = FindPart<ItemStarIconWithBackgroundView>(path.c_str());
        if (player && icon && icon->CurrencyText() &&
            !player->CanAfford(CurrencyPriceModel({{currency, amount}})))
            icon->CurrencyText()->SetColor(MISSING);
    }
}

static const engine::RegisterComponent s_messageBox_OneButton =
    engine::ComponentFields<MessageBox_OneButton>("MessageBox_OneButton");
static const engine::RegisterComponent s_messageBox_OneButton_MiddleIcon =
    engine::ComponentFields<MessageBox_OneButton_MiddleIcon>("MessageBox_OneButton_MiddleIcon");
static const engine::RegisterComponent s_messageBox_TwoButton =
    engine::ComponentFields<MessageBox_TwoButton>("MessageBox_TwoButton");
static const engine::RegisterComponent s_messageBox_TwoButton_MiddleIcon =
    engine::ComponentFields<MessageBox_TwoButton_MiddleIcon>("MessageBox_TwoButton_MiddleIcon");

}  // namespace game
