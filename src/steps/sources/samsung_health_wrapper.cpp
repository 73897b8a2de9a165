/*
 * Reaches Samsung Health through the native plugin. The permission and step calls first start a
 * connection if none was begun, then send their own call without waiting for its outcome. Results
 * come back through callbacks handed to the plugin, except that of HasPermissions, which is
 * returned directly.
 */
#include "steps/sources/samsung_health_wrapper.h"

#include "engine/base/static_state.h"
#include "native/native_classes.h"
#include "native/native_plugins.h"
#include "steps/step_sources.h"

namespace game {
namespace {

constexpr int32_t CONNECTION_ATTEMPT = 1;

bool s_isConnected = false;  // or trying to
const engine::StaticState s_samsungHealthWrapperState(engine::StaticState::OfProcess, s_isConnected);

void EnsureConnected() {
    if (s_isConnected) return;
    SamsungHealthWrapper::Init([](bool success, bool hasResolution, int32_t code) {
        if (!success) StepSources::HandleSamsungHealthError(hasResolution, code);
    });
}

NativeValue CallHealth(const char* method, const NativeArguments& arguments = {}) {
    return NativePlugins::Invoke(NativeClasses::SamsungHealthManager, method, arguments);
}

}  // namespace

void SamsungHealthWrapper::Init(ConnectCallback connectCallback) {
    // Set before the call, so that requests made while the connection is still being tried don't
    // start another.
    s_isConnected = true;
    CallHealth("Connect",
               {NativeCallback([connectCallback = std::move(connectCallback)](const NativeArguments& result) {
                   // The first value tells what kind of result this is; results of other kinds
                   // don't reach the callback.
                   if (result.Get<int32_t>(0) == CONNECTION_ATTEMPT)
                       connectCallback(result.Get<bool>(1), result.Get<bool>(2), result.Get<int32_t>(3));
               })});
}

bool SamsungHealthWrapper::HasPermissions() {
    EnsureConnected();
    const NativeValue answer = CallHealth("HasPermissions");
    // An answer that isn't a bool counts as no permission; std::get alone would throw on it.
    return std::get_if<bool>(&answer) && std::get<bool>(answer);
}

void SamsungHealthWrapper::RequirePermissions(std::function<void(bool success)> callback) {
    EnsureConnected();
    CallHealth("RequestPermissions",
               {NativeCallback([callback = std::move(callback)](const NativeArguments& result) {
                   callback(result.Get<bool>(0));
               })});
}

void SamsungHealthWrapper::QueryDaySteps(const std::string& dayString,
                                         std::function<void(const std::string&, int32_t)> callback) {
    EnsureConnected();
    // The callback is moved into the lambda, so it stays alive until the plugin answers, even
    // after this method has returned.
    CallHealth("QueryDaySteps",
               {dayString, NativeCallback([callback = std::move(callback)](const NativeArguments& result) {
                    callback(result.Get<std::string>(0), result.Get<int32_t>(1));
                })});
}

}  // namespace game
