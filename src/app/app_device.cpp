#include "app/app_device.h"

#include <algorithm>
#include <cmath>

#include "app/app_model.h"
#include "app/app_models.h"
#include "app/culture_util.h"
#include "app/guid.h"
#include "engine/base/device.h"

namespace game {
namespace {

const engine::DeviceFacts& Facts() { return engine::Device::Current().facts; }
bool IsAndroid() { return Facts().platform == "Android"; }

}  // namespace

std::string AppDevice::deviceUniqueIdentifier() { return IsAndroid() ? Facts().deviceId : ""; }
std::string AppDevice::manufacturer() { return IsAndroid() ? "Todo_Android_Manufacturer" : ""; }
std::string AppDevice::GetPushProvider() { return IsAndroid() ? "GooglePlay" : ""; }

std::string AppDevice::uuid() {
    AppModel* appModel = AppModels::appModel();
    if (!appModel) return NewGuid();
    if (appModel->row.uuid.empty()) appModel->row.uuid = NewGuid();
    return appModel->row.uuid;
}

bool AppDevice::IsIPhoneX() { return float(Facts().screenHeight) / float(Facts().screenWidth) > 2.0f; }

bool AppDevice::IsWideScreen() {
    return std::abs(float(Facts().screenWidth) / float(Facts().screenHeight) - 0.75f) < 0.01f;
}

bool AppDevice::IsIpad() {
    std::string model =
        Facts().model.substr(std::min(Facts().model.find_first_not_of(" \t"), Facts().model.size()));
    std::transform(model.begin(), model.end(), model.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    return model.starts_with("ipad");
}

LanguageInfo AppDevice::GetSystemLanguageInfo() { return CultureUtil::GetDeviceLanguage(); }

}  // namespace game
