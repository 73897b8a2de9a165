#pragma once
#include <cstdint>

#include "player/user_context.h"

namespace game {

class Message;

// The player's quests: what they ask for, how far they are, what they give.
class QuestController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
    // The player's experience for the quest that a message tells of.
    static int32_t GetRewardExp(const Message& submitted, const UserModel& model);
    // Writes the quests whose progress waits to be saved.
    void SaveChangeQuestContents();
};

}  // namespace game
