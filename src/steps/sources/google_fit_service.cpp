/*
 * Passes the game's questions about Google Fit to the native plugin and its answers back. The two
 * checks return at once, while a request stores its callback and is answered later through
 * OnMessage, as JSON text under a method name.
 */
#include "steps/sources/google_fit_service.h"

#include "engine/base/json.h"
#include "engine/base/text_values.h"
#include "native/native_classes.h"
#include "native/native_plugins.h"

namespace game {

bool GoogleFitService::IsInstalledFitApp() {
    return NativePlugins::Call<bool>(NativeClasses::GoogleFitService, "IsInstalled",
                                     {std::string("com.google.android.apps.fitness")});
}

bool GoogleFitService::HasPermissions() {
    return NativePlugins::Call<bool>(NativeClasses::GoogleFitService, "HasPermissions");
}

void GoogleFitService::RequestPermissions(PermissionsCallback callback) {
    // Stored before the plugin is called, so that even an immediate answer finds it.
    m_permissionCallback = std::move(callback);
    NativePlugins::Invoke(NativeClasses::GoogleFitService, "RequestPermissions");
}

void GoogleFitService::QuerySteps(int64_t startUnixSeconds, int64_t endUnixSeconds, StepsCallback callback) {
    m_stepsCallback = std::move(callback);
    NativePlugins::Invoke(NativeClasses::GoogleFitService, "QuerySteps", {startUnixSeconds, endUnixSeconds});
}

void GoogleFitService::OnMessage(std::string_view method, const std::string& text) {
    const engine::Json answer = engine::Json::Parse(text);
    if (!answer.IsObject()) return;
    if (method == "OnRequestPermissionsFinished" && m_permissionCallback)
        m_permissionCallback(answer["success"].IsTrue());
    // A failed query ends here without calling the callback, so a caller can't wait for it to
    // learn of a failure.
    if (method != "OnQueryStepsFinished" || !m_stepsCallback || !answer["success"].IsTrue()) return;
    std::map<std::string, int32_t> steps;
    // A day whose count isn't a readable number is left out, not entered as 0.
    for (const auto& [day, count] : answer["steps"].Members())
        if (const auto number = engine::ReadNumber<int32_t>(count.Text())) steps[day] = *number;
    m_stepsCallback(steps);
}

}  // namespace game
