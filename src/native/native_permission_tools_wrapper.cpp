#include "native/native_permission_tools_wrapper.h"

#include "native/native_classes.h"
#include "native/native_plugins.h"
#include "native/permissions.h"

namespace game {

bool NativePermissionToolsWrapper::HasGrantPermission(PermissionDefines permission) {
    return NativePlugins::Call<bool>(NativeClasses::PermissionTools, "hasGrantPermission",
                                     {int32_t(permission)});
}

void NativePermissionToolsWrapper::ShowPermissionDialogRuntime(PermissionDefines permission,
                                                               const std::string& title,
                                                               const std::string& desc) {
    NativePlugins::Invoke(NativeClasses::PermissionTools, "showPermissionIfDenied",
                          {int32_t(permission), title, desc});
}

void NativePermissionToolsWrapper::SendSettingPermissionPage() {
    NativePlugins::Invoke(NativeClasses::PermissionTools, "SendUserSettingPermissions");
}

void NativePermissionToolsWrapper::OnMessage(std::string_view method, const std::string& text) {
    if (method == "OnPermissionRequestCallbackInternal")
        Permissions::OnPermissionRequestCallbackInternal(text);
}

}  // namespace game
