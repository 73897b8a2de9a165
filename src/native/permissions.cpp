#include "native/permissions.h"

#include "app/message_center.h"
#include "app/texts.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/static_state.h"
#include "native/native_permission_tools_wrapper.h"

namespace game {

const engine::StaticState s_permissionsState(engine::StaticState::OfProcess,
                                             Permissions::hasWritePermissionEnable);

using Tools = NativePermissionToolsWrapper;

void Permissions::ShowWriteStoragePermissionDialog(const std::string& title, const std::string& desc) {
    Tools::ShowPermissionDialogRuntime(Tools::PermissionDefines::WRITE_EXTERNAL_STORAGE, title, desc);
}

void Permissions::ShowActivityRecognitionPermissionDialog() {
    Tools::ShowPermissionDialogRuntime(Tools::PermissionDefines::ACTIVITY_RECOGNITION,
                                       GetText("permission.activityRecognition.title"),
                                       GetText("permission.activityRecognition.desc"));
}

void Permissions::OnSendSettingPermissionPage() { Tools::SendSettingPermissionPage(); }

void Permissions::OnPermissionRequestCallbackInternal(const std::string& message) {
    engine::LogInfo("OnPermissionRequestCallbackInternal, message = " + message);
    const engine::Json answer = engine::Json::Parse(message);
    if (!answer.IsObject()) return engine::LogError("OnPermissionRequestCallbackInternal message failed");
    if (!answer["backKeyPressed"].IsNothing())
        return MessageCenter::SendMessage(TypableMessage(MessageType::Model_Permission_BackKeyPressed));
    if (!answer["permissionValue"].IsNumber() || !answer["result"].IsText()) return;

    const int permission = int(answer["permissionValue"].Whole());
    const std::string& text = answer["result"].Text();
    MessageType type;
    if (text == Tools::PermissionNeededDefines) {
        engine::LogInfo("Send Model_Permission_Needed...");
        hasWritePermissionEnable = false;
        type = MessageType::Model_Permission_Needed;
    } else if (text == Tools::PermissionGrantedDefines) {
        hasWritePermissionEnable = true;
        type = MessageType::Model_Permission_Granted;
    } else if (text == Tools::PermissionDeniedDefines) {
        type = MessageType::Model_Permission_Denied;
    } else {
        return engine::LogWarning(fmt::format("Not support : {}, permission {}", text, permission));
    }
    MessageCenter::SendMessage(TypableMessage(type).Add("permission", permission));
}

}  // namespace game
