#pragma once
#include "player/user_context.h"

namespace game {

class Message;

// Steps in when this phone and the server hold different saves of the player: lets him choose, or tells him
// that another phone has played on.
class DataConflictController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();

  private:
    void OnNeedChooseLocalOrCloudData(Message& message);
    void HasNewerDataFromServer(Message& message);
};

}  // namespace game
