#include "account/player_name.h"

#include "account/profile_updates.h"
#include "app/app_state.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "player/user_storage.h"

namespace game {

std::string PlayerName::GetDefault() { return GetText("setting.account.defualtname"); }

bool PlayerName::Rename(const std::string& name) {
    if (name.empty() || !IsShortEnough(name)) return false;
    UserModel& user = AppState::CurrentUserContext()->model();
    user.userName = name;
    SaveUserModelOnly(user);
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_User_NameChanged));
    ProfileUpdates::MemberUpdate_UserName(name);
    return true;
}

}  // namespace game
