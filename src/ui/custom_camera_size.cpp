#include "ui/custom_camera_size.h"

#include "engine/scene/component_type.h"
#include "ui/screen_util.h"

namespace game {

bool CustomCameraSize::IsSortingByWidth() { return ScreenUtil::Aspect() * 10 >= 18; }
bool CustomCameraSize::IsAlmostFullScreen() { return ScreenUtil::Aspect() * 10 >= 19; }

float CustomCameraSize::GetCameraSizeByFOV() {
    return IsAlmostFullScreen() ? IPHONEX_CAMERA_SIZE : NORMAL_CAMERA_SIZE;
}

static const engine::RegisterComponent s_customCameraSize =
    engine::ComponentFields<CustomCameraSize>("CustomCameraSize");

}  // namespace game
