#pragma once
#include <string>

#include "engine/scene/component.h"
#include "engine/ui/text.h"

namespace game {

// Shows log lines on the screen of a test scene, the newest on top.
class YDebug : public engine::Component {
  public:
    engine::Ref<engine::Text> console;

    // The one that started last.
    static inline engine::Ref<YDebug> ins;

    void OnStart() override { ins = this; }
    void Log(const std::string& msg);
};

}  // namespace game
