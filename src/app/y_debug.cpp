/*
 * Writes each message to the engine's log and, when a console is set, above the older text on the
 * screen.
 */
#include "app/y_debug.h"

#include "engine/base/log.h"
#include "engine/scene/component_type.h"

namespace game {
namespace {

const engine::RegisterComponent s_yDebug =
    engine::ComponentFields<YDebug>("YDebug").Field("console", &YDebug::console);

}  // namespace

void YDebug::Log(const std::string& msg) {
    if (console) console->SetText(msg + "\n" + console->GetText());
    engine::LogInfo(msg);
}

}  // namespace game
