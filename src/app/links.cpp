#include "app/links.h"

#include "app/settings.h"
#include "engine/base/device.h"

namespace game {

void OpenLink(std::string_view setting) {
    if (const std::string address = Settings::Get(setting); !address.empty())
        engine::Device::Current().OpenUrl(address);
}

}  // namespace game
