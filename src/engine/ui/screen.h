#pragma once
#include "engine/base/device.h"
#include "engine/base/geometry.h"

namespace engine {

// The size of what is drawn on, in pixels.
struct Screen {
    static Vec2 GetSize() {
        const DeviceFacts& facts = Device::Current().facts;
        return {float(facts.screenWidth), float(facts.screenHeight)};
    }
};

}  // namespace engine
