#pragma once

namespace game {

// The shape of the phone's screen.
class ScreenUtil {
  public:
    enum class SupportedScreenAspect { Aspect_16v9, Aspect_3v2, Aspect_4v3 };

    static float Aspect();  // height by width
    // The supported shape that comes closest to the screen's.
    static SupportedScreenAspect AspectMostSuitableThatSupported();
};

}  // namespace game
