#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "storage/rows/mail_rows.h"

namespace Torvane::Game {
class PBInviteCodeModel;
}

namespace game {

struct SocialUserModel;

// How far the player has come with the code of the friend who brought him, and with his own.
struct InviteCodeModel : DBInviteCodeModel {
    // The steps of a follower's way that pay a reward, one after the other: rows of PBCDkeyAwardConfig.
    static constexpr int32_t INVITE_CODE_LEVEL_ONE_ID = 1201;
    static constexpr int32_t INVITE_CODE_LEVEL_TWO_ID = 1202;
    static constexpr int32_t INVITE_CODE_LEVEL_THREE_ID = 1203;

    InviteCodeModel() { showNewBindCodeFlag = true; }
    explicit InviteCodeModel(const DBInviteCodeModel& row) : DBInviteCodeModel(row) {}
    explicit InviteCodeModel(const Torvane::Game::PBInviteCodeModel& record);
    const DBInviteCodeModel& ToDBModel() const { return *this; }
    Torvane::Game::PBInviteCodeModel ConvertToProtoBuffer() const;

    // --- as the server last told; never stored
    std::string inviteCode;  // his own
    int32_t followerCount = 0;
    std::shared_ptr<const SocialUserModel> bindMember;  // whose code he has entered

    // A friend's code can be entered by those who are new, and given away by those who aren't.
    static constexpr int32_t BIND_BELOW_LEVEL = 30, SHARE_FROM_LEVEL = 33;
    static bool BindCodeFunctionOpen(int32_t userLevel) { return userLevel < BIND_BELOW_LEVEL; }
    static bool InviteCodeFunctionOpen(int32_t userLevel) { return userLevel >= SHARE_FROM_LEVEL; }

    void SetInviteCode(const std::string& code, int32_t userLevel);
    // The step whose reward he can claim now; 0 for none.
    int32_t GetClaimRewardEnableID(int32_t userLevel) const;
    void ClaimRewardSuccess(int32_t configID);
};

}  // namespace game
