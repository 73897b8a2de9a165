#include "native/permissions.h"

#include <nlohmann/json.hpp>

#include "app/localization_service.h"
#include "app/message_center.h"
#include "engine/base/log.h"
#include "native/native_permission_tools_wrapper.h"

namespace game {

using Tools = NativePermissionToolsWrapper;

void Permissions::ShowWriteStoragePermissionDialog(const std::string& title, const std::string& desc) {
    Tools::ShowPermissionDialogRuntime(Tools::PermissionDefines::WRITE_EXTERNAL_STORAGE, title, desc);
}

void Permissions::ShowActivityRecognitionPermissionDialog() {
    const LocalizationService& texts = LocalizationService::Instance();
    Tools::ShowPermissionDialogRuntime(Tools::PermissionDefines::ACTIVITY_RECOGNITION,
                                       texts.Get("permission.activityRecognition.title"),
                                       texts.Get("permission.activityRecognition.desc"));
}

void Permissions::OnSendSettingPermissionPage() { Tools::SendSettingPermissionPage(); }

void Permissions::OnPermissionRequestCallbackInternal(const std::string& message) {
    engine::LogInfo("OnPermissionRequestCallbackInternal, message = " + message);
    const nlohmann::json answer = nlohmann::json::parse(message, nullptr, false);
    if (!answer.is_object()) return engine::LogError("OnPermissionRequestCallbackInternal message failed");
    if (const auto back = answer.find("backKeyPressed"); back != answer.end() && !back->is_null())
        return MessageCenter::SendMessage(TypableMessage(MessageType::Model_Permission_BackKeyPressed));
    const auto permission = answer.find("permissionValue"), result = answer.find("result");
    if (permission == answer.end() || !permission->is_number() || result == answer.end() ||
        !result->is_string())
        return;

    const std::string& text = result->get_ref<const std::string&>();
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
        return engine::LogWarning(
            fmt::format("Not support : {}, permission {}", text, permission->get<int>()));
    }
    MessageCenter::SendMessage(TypableMessage(type).Add("permission", permission->get<int>()));
}

}  // namespace game
