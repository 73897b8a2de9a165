/*
 * Passes on what the phone reports to the static functions of AppContext and keeps nothing itself.
 * Pause, focus and quit have an override each, while all else comes through OnMessage as a name
 * with a text and is sorted by comparing that name.
 */
#include "startup/app_context_message_receiver.h"

#include "engine/base/log.h"
#include "startup/app_context.h"

namespace game {

void AppContextMessageReceiver::OnAppPause(bool isPaused) { AppContext::OnApplicationPause(isPaused); }
void AppContextMessageReceiver::OnAppFocus(bool hasFocus) { AppContext::OnApplicationFocus(hasFocus); }
void AppContextMessageReceiver::OnAppQuit() { AppContext::OnApplicationQuit(); }

// The names are those that the phone's code knows. Others are about shortcuts that this phone hasn't.
void AppContextMessageReceiver::OnMessage(std::string_view method, const std::string& text) {
    // Logging stands apart from the sorting below, so a watch message whose name matches no branch
    // still leaves a trace.
    if (method.starts_with("OnWatchSession")) engine::LogInfo(text);
    if (method == "OnAndroidBackButtonPressed") engine::LogInfo("App Context Message:" + text);
    if (method == "OnWatchSessionDidReceiveMessage" || method == "OnWatchSessionDidReceiveApplicationContext")
        AppContext::OnWatchSessionDidReceiveMessage(text);
    else if (method == "OnPermissionRequestCallbackInternal")
        AppContext::OnPermissionRequestCallbackInternal(text);
    else if (method == "OnOpenURL")
        AppContext::OnOpenURL(text);
    else if (method == "OnAndroidBackButtonPressed")
        AppContext::OnAndroidBackButtonPressed(text);
}

}  // namespace game
