#include "account/player_name.h"

#include "app/texts.h"

namespace game {

std::string PlayerName::GetDefault() { return GetText("setting.account.defualtname"); }

}  // namespace game
