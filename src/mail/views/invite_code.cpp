#include "app/message_center.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "home/door.h"
#include "mail/invite_code_controller.h"
#include "mail/invite_code_model.h"
#include "player/user_model.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/tabs/tab_bar.h"

namespace game {

// Brings friends together: behind one tab a newcomer enters the code of the friend who told him of the game,
// behind the other an old hand finds his own code to give away.
class InviteCode : public BaseAlertComponent {
  public:
    // Begins with the side that is open to him. Each tab then shows itself.
    void OnStart() override {
        const int32_t level = AppState::CurrentUserContext()->model().UserLevel();
        const size_t chosen = InviteCodeModel::InviteCodeFunctionOpen(level) ? 1 : 0;
        auto* tabs = FindPart<TabBarViewController>("content/TabBarViewController");
        if (tabs && tabs->tabBar()) tabs->tabBar()->Choose(chosen);
    }
    void UpdateContents() override {}

    static AlertPageModel GenAlertPageModel() {
        AlertPageModel alert{.title = GetText("inviteCode.title"), .range = {0, 0, 690, 1100}};
        alert.bundleName = "ab_ui.ab";
        alert.templateName = "InviteCode";
        alert.model = std::make_shared<BaseAlertComModel>();
        return alert;
    }
};

static const engine::RegisterComponent s_inviteCode = engine::ComponentFields<InviteCode>("InviteCode");

// The server first tells how far he has come.
static void OnEntered(Message&) {
    const std::string tag = AlertTagIdentifies::INVITE_CODE;
    if (!BaseAlert::IsAlertOpen(tag)) BaseAlert::ShowAlert(InviteCode::GenAlertPageModel(), tag);
}

static const Door s_inviteCodeDoor(Place::InviteCode, [] {
    const MessageEvent handler = MessageEvent::To<&OnEntered>();
    if (!MessageCenter::CheckListenerRegisted(MessageType::Model_InviteCode_EnterSuccess, handler))
        MessageCenter::AddListener(MessageType::Model_InviteCode_EnterSuccess, handler);
    player<InviteCodeController>().InviteCode_EnterDetail();
});

}  // namespace game
