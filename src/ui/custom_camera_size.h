#pragma once
#include "engine/ui/camera.h"
#include "ui/base_component.h"

namespace game {

// What the screen's shape means for layouts and for the cameras of the battle field.
class CustomCameraSize : public BaseComponent {
  public:
    static constexpr float NORMAL_CAMERA_SIZE = 6.67f;
    static constexpr float IPHONEX_CAMERA_SIZE = 8.12f;  // tall screens show more of the field

    engine::Ref<engine::Camera> handle;  // the camera on the same object

    static bool IsSortingByWidth();    // 10:18 and taller: the width decides the scale
    static bool IsAlmostFullScreen();  // 10:19 and taller
    static float GetCameraSizeByFOV();

    void OnCreate() override { handle = GetNode().Get<engine::Camera>(); }
};

}  // namespace game
