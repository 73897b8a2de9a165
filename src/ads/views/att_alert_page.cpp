#include "ads/views/att_alert_page.h"

#include "ads/page_paths.h"
#include "app/app_clock.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "native/sdks.h"
#include "ui/buttons/common_button.h"
#include "ui/page_manager.h"

namespace game {
namespace {

constexpr const char *LATER = "background/buttons/leftbutton", *GO_ON = "background/buttons/rightbutton";

void SetupButton(CommonButton* button, bool isGreen, const char* caption, std::function<void()> clicked) {
    if (!button) return;
    button->Init({.isAvailable = true, .isGreenBackgound = isGreen});
    button->SetLabel(GetText(caption));
    button->OnClick().RemoveAll();
    button->OnClick().Add(std::move(clicked));
}

// The answer may have come from anywhere: whoever hears this goes on.
void TellAnswered() { MessageCenter::SendMessage(TypableMessage(MessageType::IDFA_Request_Finish)); }

}  // namespace

void AttAlertPage::Open(std::function<void()> callback) {
    auto* page = dynamic_cast<AttAlertPage*>(PageManager::OpenPage(PagePaths::AttAlert));
    if (!page) return callback();
    page->m_callback = std::move(callback);
}

std::string AttAlertPage::GetPagePath() const { return PagePaths::AttAlert; }

void AttAlertPage::OnActivate() {
    BasePage::OnActivate();
    Listen<&AttAlertPage::OnClose>(MessageType::IDFA_Request_Finish);
    SetupButton(FindPart<CommonButton>(LATER), false, "alert.att.btn.later",
                [this] { OnLeftButtonClicked(); });
    SetupButton(FindPart<CommonButton>(GO_ON), true, "alert.att.btn.go", [this] { OnRightButtonClicked(); });
}

void AttAlertPage::OnLeftButtonClicked() { TellAnswered(); }
void AttAlertPage::OnRightButtonClicked() { Sdks::ads->RequestTracking(&TellAnswered); }

void AttAlertPage::OnClose() {
    if (AppModel* appModel = AppModels::appModel()) {
        appModel->SetAttAlertPageDisplayTime(AppClock::UtcNow());
        AppModels::SaveAppModel();
    }
    const auto callback = std::exchange(m_callback, nullptr);
    PageManager::ClosePage(PagePaths::AttAlert);
    if (callback) callback();
}

static const engine::RegisterComponent s_attAlertPage = engine::ComponentFields<AttAlertPage>("AttAlertPage");

}  // namespace game
