#include "native/native_plugins.h"

#include <fmt/format.h>

#include <map>

#include "engine/base/log.h"
#include "engine/scene/engine.h"
#include "engine/scene/routine.h"
#include "engine/scene/scene.h"
#include "native/desktop_phone.h"

namespace game {
namespace {

using Table = std::map<std::string, NativePlugins::Handler, std::less<>>;

Table& GetTable() {
    static Table s_table;
    return s_table;
}

std::string MakeKey(std::string_view className, std::string_view method) {
    return fmt::format("{}.{}", className, method);
}

engine::Routine SendAnswer(std::string object, std::string method, std::string text) {
    co_await engine::NextFrame();
    engine::Engine::Current().GetScene().SendMessage(object, method, text);
}

}  // namespace

void NativePlugins::Register(std::string_view className, std::string_view method, Handler handler) {
    GetTable()[MakeKey(className, method)] = std::move(handler);
}

NativeValue NativePlugins::Invoke(std::string_view className, std::string_view method,
                                  const NativeArguments& arguments) {
    DesktopPhone::Current();  // fills the table on first use
    const auto handler = GetTable().find(MakeKey(className, method));
    if (handler != GetTable().end()) return handler->second(arguments);
    engine::LogWarning(fmt::format("the phone has no {}.{}", className, method));
    return {};
}

void NativePlugins::Answer(std::string object, std::string method, std::string text) {
    engine::Engine::Current().GetRoutines().Start(
        SendAnswer(std::move(object), std::move(method), std::move(text)));
}

}  // namespace game
