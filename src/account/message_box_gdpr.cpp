#include "account/message_box_gdpr.h"

#include "app/app_model.h"
#include "app/app_models.h"
#include "app/links.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "ui/alerts/base_alert.h"

namespace game {

void MessageBox_GDPR::OpenAlert() {
    AlertPageModel page = MakeStandardAlert(GetText("GDPRprivacy.title"), "ab_startup.ab", "MessageBox_GDPR",
                                            std::make_shared<BaseAlertComModel>());
    page.range = {0, 0, 630, 900};
    page.frameAnchorMin = {0.08f, 0.2f};
    page.frameAnchorMax = {0.92f, 0.8f};
    page.hideCloseButton = true;
    BaseAlert::ShowAlert(std::move(page), AlertTagIdentifies::MESSAGE_BOX);
}

void MessageBox_GDPR::OnActivate() {
    SetupButton(LEFT, false, Click::To<&MessageBox_GDPR::OnClickLeftButton>(this));
    SetupButton(RIGHT, true, Click::To<&MessageBox_GDPR::OnClickRightButton>(this));
}

void MessageBox_GDPR::UpdateContents() {
    ShowDescription(GetText("GDRPprivacy.desc"));
    SetText(LEFT, GetText("GDPRprivacy.moredetails"));
    SetText(RIGHT, GetText("GDRPprivacy.OK"));
}

void MessageBox_GDPR::OnClickLeftButton() { OpenLink("links.privacy"); }

// Kept before the start goes on: the question isn't asked twice.
void MessageBox_GDPR::OnClickRightButton() {
    BaseAlert::CloseAlert(AlertTagIdentifies::MESSAGE_BOX);
    if (AppModel* appModel = AppModels::appModel()) appModel->row.gdprApproved = true;
    AppModels::SaveAppModel();
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_CheckServer_Successed));
}

static const engine::RegisterComponent s_messageBox_GDPR =
    engine::ComponentFields<MessageBox_GDPR>("MessageBox_GDPR");

}  // namespace game
