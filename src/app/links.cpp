#include "app/links.h"

#include "app/settings.h"
#include "engine/base/device.h"
#include "player/dialogs.h"

namespace game {

void OpenLink(std::string_view setting) {
    const std::string address = Settings::Get(setting);
    if (address.empty())
        ShowTips("tips.comimgsoon");
    else
        engine::Device::Current().OpenUrl(address);
}

}  // namespace game
