#include "account/player_name.h"

#include "app/localization_service.h"

namespace game {

std::string PlayerName::GetDefault() {
    return LocalizationService::Instance().Get("setting.account.defualtname");
}

}  // namespace game
