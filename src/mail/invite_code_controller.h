#pragma once
#include <cstdint>
#include <string>

#include "player/user_context.h"

namespace game {

class Message;

// Codes by which friends bring each other into the game. The server keeps them, and pays both sides by letter
// as the newcomer gets on; here the player asks for it each time he has come further.
class InviteCodeController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Follows the player's level from now on.
    void Init();

    // Each tells what became of it by a message of its own: Model_InviteCode_EnterSuccess and so on.
    void InviteCode_EnterDetail();
    void InviteCode_BindCode(const std::string& bindCode);
    void InviteCode_ClaimReward(int32_t claimRewardID);
    // Pages count from 1. The message brings their friends as "SocialModelList".
    void InviteCode_GetFollowers(int32_t pageIndex);

    // He has seen where a friend's code is entered, or that he has a code of his own: the red dots go.
    void ForgetBindMark();
    void ForgetShareMark();

  private:
    void OnUserLevelUp(Message& message);
    bool ShowShareMark();
    void Save() const;
};

}  // namespace game
