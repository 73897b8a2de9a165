#include "app/localization_service.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "player/currency_type.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/common_alert.h"
#include "ui/alerts/common_rule_desc.h"
#include "ui/alerts/login_flow_alert.h"
#include "ui/alerts/message_boxes.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"
#include "ui/gallery/gallery_player.h"
#include "ui/page_path.h"
#include "ui/tips/currency_tool_tips.h"
#include "ui/tips/tiny_tips_page.h"
#include "ui/tips/wait_for_response_page.h"

namespace game {
namespace {

constexpr const char* LONG_TEXT =
    "Your heroes have walked further than ever before, and the innkeeper of the last village before the "
    "mountains would like to know whether they stay for the night, whether they wish for a warm meal, and "
    "who is going to pay for it all.";

OrderedMap<int32_t, CustomDouble> SomeCurrencies() {
    OrderedMap<int32_t, CustomDouble> currencies;
    currencies[CurrencyType::GEM] = 50;
    currencies[CurrencyType::ENERGY] = 125'000;
    return currencies;
}

void CloseBox() { BaseAlert::CloseAlert(AlertTagIdentifies::MESSAGE_BOX); }

void OpenOneButton() {
    MessageBox_OneButtonModel box;
    box.desc = "The bag is full.";
    box.buttonText = "OK";
    box.clickedAction = &CloseBox;
    MessageBox_OneButton::OpenAlert("Oops", std::move(box));
}

void OpenTwoButtons() {
    MessageBox_TwoButtonModel box;
    box.desc = LONG_TEXT;
    box.leftText = "Not now";
    box.rightText = "Yes, all of it!";
    box.rightTipText = "Today only";
    box.leftAction = box.rightAction = &CloseBox;
    MessageBox_TwoButton::OpenAlert("A question of the innkeeper", std::move(box));
}

void OpenIcons() {
    MessageBox_TwoButton_MiddleIconModel box;
    box.desc = "Your stamina is used up. Refill it?";
    box.leftText = "Cancel";
    box.rightText = "Refill";
    box.currencies = SomeCurrencies();
    box.leftAction = box.rightAction = &CloseBox;
    MessageBox_TwoButton_MiddleIcon::OpenAlert("Stamina", std::move(box));
}

void OpenCommon() {
    CommonAlertModel alert;
    alert.title = "Sell";
    alert.desc = "Sell 3 things for <color=#e2651f>1.5K</color>?";
    alert.leftAction = alert.rightAction = [] { CommonAlert::CloseAlert("gallery"); };
    CommonAlert::OpenAlert(std::move(alert), "gallery");
}

void OpenRules() {
    std::string rules;
    for (int i = 1; i <= 12; ++i) rules += fmt::format("{}. {}\n\n", i, LONG_TEXT);
    BaseAlert::ShowAlert(CommonRuleDesc::GenAlertPageModel("Rules", "How it works", rules), "gallery");
}

void OpenLoginFailed() {
    LoginFlowAlerts::ShowLoginFailedAlert("", [] { LoginFlowAlert::CloseAll(); });
}

void OpenToast() { TinyTipsPage::ShowTips("The team has been saved"); }

void OpenTip(const engine::PointerEvent& event) {
    CurrencyToolTips::ShowSpendCurrencyToolTips(event, CurrencyType::STAMINA, false, false);
}

}  // namespace

// For developers: opens every alert, toast and tip that pages have in common, each with the button of its
// name.
class PieceGallery : public BasePage {
  public:
    std::string GetPagePath() const override { return PAGE_PATH("ab_startup/PieceGallery"); }

    void OnStart() override {
        m_player.SignIn();
        Add("oneButton", &OpenOneButton);
        Add("twoButtons", &OpenTwoButtons);
        Add("icons", &OpenIcons);
        Add("common", &OpenCommon);
        Add("rules", &OpenRules);
        Add("loginFailed", &OpenLoginFailed);
        Add("toast", &OpenToast);
        Add("wait", [] { WaitForResponsePage::Open(); });
        for (const char* corner : {"tipLeft", "tipRight"})
            if (auto* button = root()->Find<ButtonCom>(std::string("buttons/") + corner)) {
                button->onPointDown().Add([](engine::PointerEvent& event) { OpenTip(event); });
                button->onPointUp().Add([](engine::PointerEvent&) { ToolTipsPage::Close(); });
            }
    }

  private:
    void Add(const char* name, engine::Delegate<void()> open) {
        if (auto* button = root()->Find<ButtonCom>(std::string("buttons/") + name))
            button->GetOnClick().Add(std::move(open));
    }

    GalleryPlayer m_player;
};

static const engine::RegisterComponent s_gallery = engine::ComponentFields<PieceGallery>("PieceGallery");

}  // namespace game
