#include "steps/views/step_alert.h"

#include <cmath>

#include "ads/ad_controller.h"
#include "app/audio_manager.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "app/percentage_custom_format.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "player/currency_price_model.h"
#include "player/currency_type.h"
#include "player/user_model.h"
#include "player/user_texts.h"
#include "player/wallet.h"
#include "steps/page_paths.h"
#include "steps/step_controller.h"
#include "steps/step_sources.h"
#include "ui/alerts/alert_opener.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/buttons/common_button.h"
#include "ui/currencies/currency_bar.h"

namespace game {
namespace {

constexpr const char* ENERGY = "Content/current_efficiency/energy/icon";
constexpr const char* OK_BUTTON = "Content/bar/OK";
constexpr const char* WATCH = "Content/bar/Watch";
constexpr const char* PAY = "Content/bar/Pay";
constexpr int32_t LEVEL_OF_CHOICE = 10;
constexpr int TITLE_SIZE = 38;

std::string MoreEnergy(double share) {
    return fmt::format("+{}{}", PercentageCustomFormat::ToPercentage(share),
                       UserTexts::GetCurrencyIconName(CurrencyType::ENERGY));
}

}  // namespace

void StepAlert::OpenAlert(const StepAlertModel& offer) {
    if (BaseAlert::IsAlertOpen(AlertTagIdentifies::STEP_ALERT))
        return MessageCenter::SendMessage(
            TypableMessage(MessageType::View_Update_Step_Alert).Add(Identifies::STEP_MODEL, offer));
    const UserContext* const player = AppState::CurrentUserContext();
    const auto content = std::make_shared<StepAlertContent>();
    content->steps = offer;
    content->canChoose = player && !game::player<StepSources>().isInStepTutorial &&
                         player->model().UserLevel() >= LEVEL_OF_CHOICE;
    AlertPageModel alert{.title = GetText("steps conversion"), .range = {0, 0, 630, 890}};
    if (!content->canChoose) alert.range = {0, 80, 630, 764};  // leaves room for the guide below
    alert.frameAnchorMin = {0.08f, 0.222f};
    alert.frameAnchorMax = {0.92f, 0.778f};
    alert.model = content;
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "StepAlert";
    alert.hideCloseButton = true;
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::STEP_ALERT);
    AudioManager::PlayAudio(AudioType::Footsteps);
    MessageCenter::SendMessage(TypableMessage(MessageType::Step_Alert_Page_Open));
}

void StepAlert::CloseStepAlert() {
    if (BaseAlert::IsAlertOpen(AlertTagIdentifies::STEP_ALERT))
        BaseAlert::CloseAlert(AlertTagIdentifies::STEP_ALERT);
}

void StepAlert::OnActivate() {
    Listen<&StepAlert::OnAdStateRefresh>(MessageType::Model_Ads_StateRefresh);
    Listen<&StepAlert::OnStepModelUpdateMessage>(MessageType::View_Update_Step_Alert);
    Listen<&StepAlert::OnConverted>(MessageType::Model_ConvertUnusedSteps_Successed,
                                    MessageType::Model_PurchaseSteps_Success);
    if (CommonButton* const ok = SetupButton(OK_BUTTON, false, &StepAlert::OnClickedOkButton))
        ok->SetLabel(GetText("rpg.common.OK"));
    SetupButton(WATCH, true, &StepAlert::OnClickedWatchAdButton);
    SetupButton(PAY, true, &StepAlert::OnClickedPayButton);
}

CommonButton* StepAlert::SetupButton(const char* path, bool isGreen, void (StepAlert::*clicked)()) {
    auto* const button = FindPart<CommonButton>(path);
    if (!button) return nullptr;
    button->Init({.isAvailable = true, .isGreenBackgound = isGreen});
    Bind(button->OnClick(), [self = engine::Ref(this), clicked] {
        if (self) (self.Get()->*clicked)();
    });
    return button;
}

void StepAlert::UpdateContents() {
    const auto shown = GetModel<StepAlertContent>();
    if (!shown) return;
    m_energyBefore = player<Wallet>().GetCurrencyCount(CurrencyType::ENERGY);
    const auto write = [this](const char* path, const std::string& text) {
        if (auto* const label = FindPart<engine::Text>(path)) label->SetText(text);
    };
    write("Content/desc", GetText("steps.energy.rate.explain"));
    write("Content/current_efficiency/step_text",
          CustomDouble(std::floor(double(shown->steps.steps))).ToStringFormat("N0"));  // as the tower says
    write("Content/current_efficiency/energy_text",
          CustomDouble(std::floor(double(shown->steps.energy))).ToString());
    ShowVideoButton();
    ShowPayButton();
    if (auto* const ok = FindPart<CommonButton>(OK_BUTTON))  // green while there is nothing better
        ok->SetButtonStyle({.isAvailable = true, .isGreenBackgound = !shown->canChoose},
                           CommonButton::ENABLE_COLOR, CommonButton::DISABLE_COLOR);
    for (const char* path : {WATCH, PAY})
        if (auto* const button = FindPart<CommonButton>(path)) button->GetNode().SetActive(shown->canChoose);
}

void StepAlert::ShowVideoButton() {
    auto* const button = FindPart<CommonButton>(WATCH);
    if (!button) return;
    const bool canShowAd = GetModel<StepAlertContent>()->steps.canShowAd;
    const bool isAvailable = canShowAd && AdController::Instance().HasAd();
    button->SetButtonStyle({.isAvailable = isAvailable, .isGreenBackgound = true}, CommonButton::ENABLE_COLOR,
                           CommonButton::DISABLE_COLOR);
    button->SetPrice(GetText("watch video"), isAvailable ? "ffffffff" : "999999FF");
    button->SetTitle(canShowAd ? MoreEnergy(StepController::MORE_WITH_AD) : "", TITLE_SIZE, false);
    button->SetTitleDockMode(0, 0);
}

void StepAlert::ShowPayButton() {
    auto* const button = FindPart<CommonButton>(PAY);
    if (!button) return;
    CurrencyPriceModel price;
    price.Set(CurrencyType::GEM, GetModel<StepAlertContent>()->steps.castGem);
    button->SetPrice(price, "FFFFFFFF", "EE6E24FF");
    button->SetTitle(MoreEnergy(StepController::MORE_WITH_GEMS), TITLE_SIZE, false);
    button->SetTitleDockMode(0, 0);
}

void StepAlert::OnClickedOkButton() {
    const auto shown = GetModel<StepAlertContent>();
    if (shown && AppState::CurrentUserContext()) player<StepController>().ConvertSteps(shown->steps);
    CloseStepAlert();  // also when nothing was left to convert
}

void StepAlert::OnClickedWatchAdButton() {
    const auto shown = GetModel<StepAlertContent>();
    if (shown && AppState::CurrentUserContext()) player<StepController>().WatchVideo(shown->steps);
}

void StepAlert::OnClickedPayButton() {
    const auto shown = GetModel<StepAlertContent>();
    if (shown && AppState::CurrentUserContext()) player<StepController>().PayForSteps(shown->steps);
}

// The energy flies to where it will be found.
void StepAlert::OnConverted(Message&) {
    if (const engine::Node* icon = GetNode().Find(ENERGY))
        CurrencyBar::LetFly(CurrencyType::ENERGY,
                            player<Wallet>().GetCurrencyCount(CurrencyType::ENERGY) - m_energyBefore, *icon);
    CloseStepAlert();
}

void StepAlert::OnStepModelUpdateMessage(Message& message) {
    const auto shown = GetModel<StepAlertContent>();
    if (!shown || !message.Has(Identifies::STEP_MODEL)) return;
    shown->steps = message.Get<StepAlertModel>(Identifies::STEP_MODEL);
    UpdateContents();
}

static const engine::RegisterComponent s_stepAlert = engine::ComponentFields<StepAlert>("StepAlert");
static const AlertOpener s_stepsOpener(
    PagePaths::StepAlert,
    [](const ItemMap& parameters) {
        StepAlert::OpenAlert(parameters.Get<StepAlertModel>(Identifies::STEP_MODEL));
    },
    AlertTagIdentifies::STEP_ALERT);

}  // namespace game
