#include "account/member_login.h"
#include "account/views/login_server.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "console/shell_parser.h"
#include "engine/base/device.h"
#include "native/sdks.h"
#include "startup/app_life.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"

namespace game {
namespace {

void OnServerChosen(Message& message) {
    const auto serverId = message.Get<std::string>(Identifies::SERVER_ID);
    DBAppModel& app = AppModels::appModel()->row;
    if (app.currentServerID == serverId) return;
    const auto& members = AppModels::MemberModels();
    const auto known = std::ranges::find(members, serverId, &MemberModel::serverID);
    app.currentServerID = serverId;
    app.currentUserId = known == members.end() ? "" : known->userID;
    app.token = known == members.end() ? "" : known->token;
    AppModels::SaveAppModel();
    AppLife::RelaunchApp();
}

// Lists the game's servers and starts anew on the chosen one, with the account that this phone has there.
const ConsoleCommand s_server("server", {}, [](const ConsoleArguments&) {
    const MessageEvent chosen = MessageEvent::To<&OnServerChosen>();
    if (!MessageCenter::CheckListenerRegisted(MessageType::View_GetServer_ClickedButton, chosen))
        MessageCenter::AddListener(MessageType::View_GetServer_ClickedButton, chosen);
    BaseAlert::ShowAlert(
        LoginServer::GenAlertPageModel(AppModels::appModel()->row.currentServerID, MemberLogins::serverData),
        AlertTagIdentifies::LOGIN_SERVER);
});

// Who signs in when the player binds a social account: on a computer that is nobody otherwise.
const ConsoleCommand s_account("account", {.texts = {"name"}}, [](const ConsoleArguments& arguments) {
    Sdks::scriptedSocial.account = arguments.texts.at("name");
});

// Goes on with another phone: one on which nothing has been installed yet, or one that was used before.
const ConsoleCommand s_phone("phone", {.texts = {"name"}}, [](const ConsoleArguments& arguments) {
    AppLife::RelaunchApp();
    engine::DeviceFacts& phone = engine::Device::Current().facts;
    phone.deviceId = arguments.texts.at("name");
    phone.dataFolder = phone.dataFolder.parent_path() / phone.deviceId;
});

}  // namespace
}  // namespace game
